namespace Zomvara;

// Particles that levels ask for by name.
public sealed partial class scrVfxControl
{
    public const string ParticlePresetPath = "Presets/ParticleSystem Presets/";

    /// <summary>A small level file could ask for millions.</summary>
    private const int MaxThings = 200;

    private readonly List<GameObject> madeForLevel = [];

    /// <summary>Makes sprites that cross a room. The level then sets how many, and starts them.</summary>
    [LevelCall]
    public ZVParticleSystem SpawnParticles(string spriteName, int room, string animationSheet, string animationName, float baseSpeed)
    {
        if (!HasPlaceFor(spriteName))
            throw new ArgumentException($"There are too many particles for \"{spriteName}\"");
        var stream = new GameObject("Particles").AddComponent<ZVParticleSystem>();
        madeForLevel.Add(stream.gameObject);
        return stream.Setup(spriteName, room, NullIfEmpty(animationSheet), NullIfEmpty(animationName), baseSpeed);
    }

    /// <summary>Lets something fall or rise through a room, for so many seconds; -1 is without end.</summary>
    [LevelCall]
    public ParticleSystem ShowParticlePreset(string presetName, float seconds, int room)
    {
        // The name may come from a level file, so it is looked up and never becomes a path.
        var particles =
            MakeForLevel(ParticlePresetPath + presetName)?.GetComponent<ParticleSystem>()
            ?? throw new ArgumentException($"There are no particles \"{presetName}\", or too many are there");
        particles.transform.x += ZVRoom.RoomsXOffset * room;
        if (seconds != -1)
            Tween.Call(seconds, () => particles.gameObject.Destroy(), new() { unscaled = true, target = particles });
        return particles;
    }

    /// <summary>
    /// Makes something that a level file asks for by name. Null if there is no such template, or if there are so many things already that
    /// the game would get slow.
    /// </summary>
    internal GameObject? MakeForLevel(string templateName)
    {
        if (Templates.Find(templateName) is not { } template || !HasPlaceFor(templateName))
            return null;
        var things = template.Make(gm.parentContainer);
        madeForLevel.Add(things);
        return things;
    }

    private bool HasPlaceFor(string name)
    {
        madeForLevel.RemoveAll(static made => !made.Exists());
        if (madeForLevel.Count < MaxThings)
            return true;
        Log.Warning($"[scrVfxControl] \"{name}\" is left out: there are {MaxThings} already.");
        return false;
    }

    private static string? NullIfEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;
}
