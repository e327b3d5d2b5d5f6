/*
 * Keeps two tables of file, volume, pitch and pan for each use of a sound: the defaults, read from
 * a JSON resource, and a live copy that can be changed. Both are filled on first access. Get reads
 * the live table, and the setters all go through Change, which edits one entry of it. LoadDefaults
 * drops the live table, so that the next access copies the defaults again.
 */
using System.Text.Json;

namespace Zomvara;

/// <summary>
/// Which file plays for each use of a sound. A level may change this; the next gameplay scene starts with the defaults again.
/// </summary>
public static class ZVGameSounds
{
    private const string TableName = "ZVGameSounds";

    /// <summary>As an argument, this number keeps the current value.</summary>
    public const float Unchanged = -1000;

    private static Dictionary<GameSoundType, ZVGameSoundData>? sounds;
    private static Dictionary<GameSoundType, ZVGameSoundData>? defaults;

    public static IReadOnlyDictionary<GameSoundType, ZVGameSoundData> defaultSounds => defaults ??= Read();

    /// <summary>
    /// The new dictionary holds its own copies of the entries, because they are structs, so edits
    /// don't reach the defaults.
    /// </summary>
    private static Dictionary<GameSoundType, ZVGameSoundData> Live => sounds ??= new(defaultSounds);

    public static ZVGameSoundData Get(GameSoundType type)
    {
        if (Live.TryGetValue(type, out var data))
            return data;
        Log.Error($"sound with type {type}not found");
        // The empty file name lets a caller skip the sound, as Beat.PlayHitSoundIfNoOthersPlaying
        // does.
        return new ZVGameSoundData(type, "", 0);
    }

    /// <summary>Chooses the file for a use. <see cref="Unchanged"/> keeps the current volume, pitch or side.</summary>
    public static void Set(GameSoundType type, string name, float volume = Unchanged, float pitch = Unchanged, float pan = Unchanged) =>
        Change(
            type,
            (ref ZVGameSoundData data) =>
            {
                data.filename = name;
                if (volume != Unchanged)
                    data.volume = volume;
                // Both ends of the range get the same value: a pitch of 1.2 turns a range of 0.9
                // to 1.1 into exactly 1.2.
                if (pitch != Unchanged)
                    data.minPitch = data.maxPitch = pitch;
                if (pan != Unchanged)
                    data.pan = pan;
            }
        );

    public static void SetVolume(GameSoundType type, float volume) => Change(type, (ref ZVGameSoundData data) => data.volume = volume);

    public static void SetMinPitch(GameSoundType type, float pitch) => Change(type, (ref ZVGameSoundData data) => data.minPitch = pitch);

    public static void SetMaxPitch(GameSoundType type, float pitch) => Change(type, (ref ZVGameSoundData data) => data.maxPitch = pitch);

    public static void SetPan(GameSoundType type, float pan) => Change(type, (ref ZVGameSoundData data) => data.pan = pan);

    /// <summary>Sets all sounds back, and loads them, so that the first one doesn't come late.</summary>
    public static void LoadDefaults()
    {
        sounds = null;
        // Without an AudioManager nothing is loaded ahead, but the table is still reset.
        foreach (var data in defaultSounds.Values)
            AudioManager.Instance?.FindOrLoadAudioClip(data.filename);
    }

    /// <summary>
    /// The entry must be passed by reference. With a plain parameter, the edit would change a copy
    /// and be lost.
    /// </summary>
    private delegate void Edit(ref ZVGameSoundData data);

    private static void Change(GameSoundType type, Edit edit)
    {
        if (!Live.TryGetValue(type, out var data))
        {
            Log.Error($"ZVGameSounds - Sound type not found: {type}");
            return;
        }
        edit(ref data);
        // TryGetValue gave a copy of the struct, so the edit counts only once it is written back.
        Live[type] = data;
    }

    /// <summary>
    /// Unlike LoadDefaults, this also forgets the defaults, so the next access reads the resource
    /// again.
    /// </summary>
    internal static void ResetStatics() => sounds = defaults = null;

    private static Dictionary<GameSoundType, ZVGameSoundData> Read()
    {
        var read = new Dictionary<GameSoundType, ZVGameSoundData>();
        // Without the resource the table is empty, and Get then logs an error for whatever type it
        // is asked for.
        if (Resources.LoadText(TableName) is not { } text)
            return read;
        using var table = JsonDocument.Parse(text);
        foreach (var row in table.RootElement.GetProperty("sounds").EnumerateArray())
        {
            float Number(string name) => row.GetProperty(name).GetSingle();
            // An unknown type name throws, as does a missing property, so one bad row keeps the
            // whole table from loading.
            var type = Enum.Parse<GameSoundType>(row.GetProperty("type").GetString()!);
            // If a type has two rows, the later one counts.
            read[type] = new ZVGameSoundData(
                type,
                row.GetProperty("filename").GetString()!,
                Number("volume"),
                Number("minPitch"),
                Number("maxPitch"),
                Number("pan")
            );
        }
        return read;
    }
}
