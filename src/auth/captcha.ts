const WIDTH = 140;
const HEIGHT = 28;
const ALPHABET = '0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ';

/** Draws a code of four characters into an image element; a tap on the image draws a new one. */
export class Captcha {
  readonly options = { width: WIDTH, height: HEIGHT, type: 'blend', code: '' };

  constructor(private readonly image: HTMLImageElement) {
    image.addEventListener('click', () => this.refresh());
    this.refresh();
  }

  refresh(): void {
    this.options.code = Array.from({ length: 4 }, () => ALPHABET[random(0, ALPHABET.length)]).join('');
    const canvas = document.createElement('canvas');
    canvas.width = WIDTH;
    canvas.height = HEIGHT;
    const context = canvas.getContext('2d');
    // A web view without a canvas shows no picture, yet its code is as good.
    if (!context) return;
    this.draw(context);
    this.image.src = canvas.toDataURL('image/png');
  }

  /** Letter case does not count. A wrong text draws a new code. */
  validate(text: string): boolean {
    const isRight = text.toLowerCase() === this.options.code.toLowerCase();
    if (!isRight) this.refresh();
    return isRight;
  }

  private draw(context: CanvasRenderingContext2D): void {
    context.textBaseline = 'middle';
    context.fillStyle = randomColor(180, 240);
    context.fillRect(0, 0, WIDTH, HEIGHT);

    [...this.options.code].forEach((character, index) => {
      context.font = '20px SimHei';
      context.fillStyle = randomColor(50, 160);
      context.shadowColor = 'rgba(0, 0, 0, 0.3)';
      context.shadowBlur = random(-3, 3);
      const x = (WIDTH / 5) * (index + 1);
      const angle = (random(-30, 30) * Math.PI) / 180;
      context.translate(x, HEIGHT / 2);
      context.rotate(angle);
      context.fillText(character, 0, 0);
      context.rotate(-angle);
      context.translate(-x, -HEIGHT / 2);
    });

    for (let dot = 0; dot < WIDTH / 4; dot++) {
      context.fillStyle = randomColor(0, 256);
      context.beginPath();
      context.arc(random(0, WIDTH), random(0, HEIGHT), 1, 0, 2 * Math.PI);
      context.fill();
    }
  }
}

function random(min: number, max: number): number {
  return Math.floor(Math.random() * (max - min) + min);
}

function randomColor(min: number, max: number): string {
  return `rgb(${random(min, max)}, ${random(min, max)}, ${random(min, max)})`;
}
