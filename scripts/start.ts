import './build';

// In this very process, so that whoever ends the command ends the server.
await import('../server/main');
