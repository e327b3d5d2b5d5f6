/*
 * Builds textures from raw pixels of four bytes each. The embers are a random mix of tints, made
 * once and shared, while each call of Frost cuts two new textures out of a sheet.
 */
namespace Zomvara;

/// <summary>Textures that can be drawn over a whole row: frost and embers.</summary>
public static class RowPrints
{
    private const int EmberSize = 24;
    /// <summary>
    /// White is listed twice, so about two in five pixels are white.
    /// </summary>
    private static readonly Color[] heat = [Color.white, Color.white, Color.Rgb(0xfff2d8), Color.Rgb(0xffe0b8), Color.Rgb(0xffcca0)];

    public static Texture Embers { get; } =
        new Texture2D(
            EmberSize,
            EmberSize,
            static () =>
            {
                // The fixed seed gives the same pattern in every run.
                var (pixels, dice) = (new byte[EmberSize * EmberSize * 4], new Random(7));
                for (var i = 0; i < pixels.Length; i += 4)
                    BitConverter.TryWriteBytes(pixels.AsSpan(i), heat[dice.Next(heat.Length)].Packed);
                return pixels;
            }
        );

    /// <summary>Two textures of frost. The first one shows it half grown, the second one fully grown.</summary>
    public static Texture[] Frost()
    {
        var frames = Resources.LoadSheet("Row/Frost").frames;
        // Of 8 frames, these are numbers 3 and 7, counted from 0.
        return [Cut(frames[frames.Count / 2 - 1]), Cut(frames[^1])];
    }

    private static Texture2D Cut(Sprite frame) =>
        new(
            frame.width,
            frame.height,
            () =>
            {
                var sheet = (Texture2D)frame.texture;
                var pixels = new byte[frame.width * frame.height * 4];
                // A frame's lines lie apart in the sheet, so each is copied alone. At x 2, y 1 in
                // a sheet 10 wide, the first starts at byte (1 * 10 + 2) * 4 = 48.
                for (var y = 0; y < frame.height; y++)
                    sheet
                        .Pixels.AsSpan(((frame.y + y) * sheet.width + frame.x) * 4, frame.width * 4)
                        .CopyTo(pixels.AsSpan(y * frame.width * 4));
                return pixels;
            }
        );
}
