/*
 * Turns a decoded sheet description into sprites that share one texture, and into clips that refer
 * to those same sprite objects. The constructor does all the work, frames before clips; afterwards
 * the lookups by name only read, and give null for an unknown name.
 */
using System.Numerics;

namespace Zomvara.Engine;

/// <summary>An animation clip: its frames, and the seconds that each one shows.</summary>
public sealed record SpriteClip(string name, Sprite[] frames, float[] seconds, ClipEnd end, string next)
{
    /// <summary>
    /// Summed once at construction, so later changes to the array, or a "with" copy with other
    /// seconds, leave it as it was.
    /// </summary>
    public float duration { get; } = seconds.Sum();
}

/// <summary>A texture with named frames, and the animation clips that use them.</summary>
public sealed class SpriteSheet
{
    private readonly Dictionary<string, Sprite> sprites = [];
    private readonly Dictionary<string, SpriteClip> clips = [];

    public string name { get; }
    public Texture texture { get; }
    public IReadOnlyList<Sprite> frames { get; }
    public IReadOnlyDictionary<string, SpriteClip> Clips => clips;

    public SpriteSheet(string name, Texture texture, SheetFile file)
    {
        this.name = name;
        this.texture = texture;
        var all = new List<Sprite>(file.Frames.Count);
        foreach (var f in file.Frames)
        {
            var sprite = new Sprite
            {
                name = f.Name,
                texture = texture,
                x = f.X,
                y = f.Y,
                width = f.Width,
                height = f.Height,
                anchor = new Vector2(f.AnchorX, f.AnchorY),
                border = (f.Left, f.Top, f.Right, f.Bottom),
                clear = (f.ClearLeft, f.ClearTop, f.ClearRight, f.ClearBottom),
            };
            all.Add(sprite);
            // If a name occurs twice, the last frame wins here, while the list keeps both.
            sprites[f.Name] = sprite;
        }
        frames = all;
        // Clips pick frames by index in file order, so the list must be complete by now; an index
        // outside it throws. Ticks are sixtieths of a second: 6 become 0.1.
        foreach (var c in file.Clips)
            clips[c.Name] = new SpriteClip(
                c.Name,
                Array.ConvertAll(c.Frames, i => all[i]),
                Array.ConvertAll(c.Ticks, t => t / 60f),
                c.End,
                c.Next
            );
    }

    public Sprite? Find(string frame) => sprites.GetValueOrDefault(frame);

    public SpriteClip? FindClip(string clip) => clips.GetValueOrDefault(clip);
}
