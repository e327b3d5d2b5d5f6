/*
 * Holds the curves of one named animation and reads the whole set from a text resource. The text
 * is parsed once, when All or Find is first used, and kept in a static dictionary. A "wave" line
 * opens an entry and the lines after it fill that entry. Those who look up the same listed name
 * get the same object, so a change to it reaches all of them.
 */
using System.Globalization;

namespace Zomvara;

/// <summary>How a pulse looks and where it is, over the time of its animation.</summary>
public sealed class ZVWaveAnimation
{
    private static Dictionary<string, ZVWaveAnimation>? all;

    public string name = "";
    public float duration = 1;

    /// <summary>Time of the animation that passes in a second.</summary>
    public float timeScale = 1;

    /// <summary>Place on the line; 1 is its end.</summary>
    public AnimationCurve waveTime = new();
    public AnimationCurve sineWidth = new();
    public AnimationCurve sineHeight = new();
    public AnimationCurve triangleOffset = new();
    public AnimationCurve triangleFrequency = new();

    /// <summary>At 1 the triangles stay where they are while the pulse runs over them; at 0 they run with it.</summary>
    public float triangleLock;

    /// <summary>The height swings out.</summary>
    public bool heightDecays;
    public float decayConstant;
    public float angularFrequency;

    /// <summary>Seconds at normal speed.</summary>
    public float Seconds => duration / timeScale;

    public static IReadOnlyCollection<ZVWaveAnimation> All => (all ??= Read()).Values;

    /// <summary>
    /// An unknown name gives an animation with default curves instead of null. It isn't stored, so
    /// the next call makes another.
    /// </summary>
    public static ZVWaveAnimation Find(string name) =>
        (all ??= Read()).TryGetValue(name, out var found) ? found : new ZVWaveAnimation { name = name };

    public float HeightAt(float t)
    {
        var height = sineHeight.Evaluate(t);
        if (!heightDecays)
            return height;
        height *= MathF.Exp(-decayConstant * t) * MathF.Cos(angularFrequency * t);
        // A decaying swing never quite ends; heights between -1 and 1 are cut to 0 so that it
        // comes to rest.
        return MathF.Abs(height) < 1 ? 0 : height;
    }

    private static Dictionary<string, ZVWaveAnimation> Read()
    {
        var read = new Dictionary<string, ZVWaveAnimation>();
        // Takes any curve lines that stand before the first "wave" line. It isn't in the
        // dictionary, so they have no effect.
        var wave = new ZVWaveAnimation();
        // A missing text counts as empty, and the result is then an empty dictionary.
        foreach (var line in (Resources.LoadText("Row/Waves") ?? "").Split('\n', StringSplitOptions.TrimEntries))
        {
            var words = line.Split(' ');
            switch (words[0])
            {
                case "wave":
                    // A name that comes twice keeps only its later entry.
                    read[words[1]] = wave = new ZVWaveAnimation { name = words[1] };
                    break;
                // The keywords in the text are the names of the fields, so renaming a field here
                // means changing the text as well.
                case nameof(waveTime):
                    wave.waveTime = Curve(words);
                    break;
                case nameof(sineWidth):
                    wave.sineWidth = Curve(words);
                    break;
                case nameof(sineHeight):
                    wave.sineHeight = Curve(words);
                    break;
                case nameof(triangleOffset):
                    wave.triangleOffset = Curve(words);
                    break;
                case nameof(triangleFrequency):
                    wave.triangleFrequency = Curve(words);
                    break;
                case nameof(triangleLock):
                    wave.triangleLock = Number(words[1]);
                    break;
                case nameof(heightDecays):
                    // The word itself switches the decay on; the two numbers after it are the
                    // decay constant and the angular frequency.
                    wave.heightDecays = true;
                    (wave.decayConstant, wave.angularFrequency) = (Number(words[1]), Number(words[2]));
                    break;
            }
        }
        return read;
    }

    /// <summary>"TIME:VALUE" after the curve's name.</summary>
    private static AnimationCurve Curve(string[] words) =>
        AnimationCurve.Lines([
            .. words
                .Skip(1)
                .Select(static point =>
                {
                    // "0.5:1" becomes time 0.5 and value 1. A point without a colon throws, and so
                    // does the empty word that a double space leaves.
                    var colon = point.IndexOf(':');
                    return (Number(point[..colon]), Number(point[(colon + 1)..]));
                }),
        ]);

    /// <summary>
    /// The invariant culture reads the point as the decimal sign whatever the player's system uses.
    /// </summary>
    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
