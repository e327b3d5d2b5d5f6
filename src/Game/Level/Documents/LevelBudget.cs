namespace Zomvara;

/// <summary>
/// How much one level may use. A level of a few kilobytes can ask for gigabytes, so all its limits stand here. They are wide enough for any
/// honest level. A level whose files exceed one is refused while it loads.
/// </summary>
public sealed class LevelBudget
{
    /// <summary>
    /// For all pictures and sounds together, as they are in memory. This is enough for 60 pictures that fill a large screen or 16 of four times
    /// that size, or for 45 minutes of short sounds in stereo. Of a long song, only the parts that play are in memory. While a picture is loaded,
    /// it is in memory twice: with a second one of the largest size that can be read, the game would take more than a gigabyte.
    /// </summary>
    public const long MaxDecodedBytes = 508L << 20;

    /// <summary>How many actions of a level can wait for their beat at the same time.</summary>
    public const int MaxPendingActions = 20_000;

    /// <summary>How many events can begin in the same moment. The largest honest levels have some hundreds on their first beat.</summary>
    public const int MaxEventsAtOnce = 4_000;

    /// <summary>How many decorations a level has. The largest honest levels have some hundreds.</summary>
    public const int MaxDecorations = 4_000;

    /// <summary>How many pulses a free-time beat has at most. Without a hit at its end, it would take in all later pulses of its row.</summary>
    public const int MaxFreeTimePulses = 128;

    /// <summary>
    /// How many characters a text of the level has, whatever it is for: words, tags, conditions, coordinates, names. What comes after them is
    /// left out while the level plays. The editor keeps it.
    /// </summary>
    public const int MaxText = 20_000;

    /// <summary>
    /// How many entries a list inside an event has, such as its pictures, and one in the settings. What comes after them is left out while the
    /// level plays. A film of some minutes fits.
    /// </summary>
    public const int MaxList = 10_000;

    /// <summary>
    /// How many conditions an event has. It can check them in every frame, and each can be a long formula. Honest events have a few.
    /// </summary>
    public const int MaxConditions = 50;

    /// <summary>How many characters a formula has.</summary>
    public const int MaxFormula = 2_000;

    /// <summary>The size of a level's text. The largest honest levels have a few megabytes.</summary>
    public const long MaxTextBytes = 16L << 20;

    /// <summary>The size of an unpacked package.</summary>
    public const long MaxUnpackedBytes = 1L << 30;

    private const int BytesPerPixel = 4;

    /// <summary>What the game remembers of a frame in a character's clip.</summary>
    private const int BytesPerFrame = 128;

    private readonly HashSet<string> counted = [];
    private long pictureBytes;
    private long soundBytes;

    /// <summary>What is too large, as a text for the player. Null while the level keeps to its budget.</summary>
    public string? tooLarge =>
        Fits
            ? null
            : ZVString
                .Get("customLevelSelect.levelTooLarge")
                .Replace("[pictures]", $"{pictureBytes >> 20}")
                .Replace("[sounds]", $"{soundBytes >> 20}")
                .Replace("[most]", $"{MaxDecodedBytes >> 20}");

    private bool Fits => pictureBytes + soundBytes <= MaxDecodedBytes;

    /// <summary>Counts a picture of the level, once for each file. False when it no longer fits.</summary>
    public bool AddPicture(string file, int width, int height)
    {
        if (counted.Add(file))
            pictureBytes += (long)width * height * BytesPerPixel;
        return Fits;
    }

    /// <summary>
    /// Counts the frames in the clips of a character. A short text can list millions of them, and thousands of characters can have it.
    /// </summary>
    public void AddFrames(CustomAnimationData character) =>
        pictureBytes += character.clips.Values.Sum(static clip => (long)clip.frames.Length) * BytesPerFrame;

    /// <summary>Counts a sound of the level, once for each file. False when it no longer fits.</summary>
    public bool AddSound(string file, AudioClip clip)
    {
        if (counted.Add(file))
            soundBytes += clip.MaxBytes;
        return Fits;
    }
}
