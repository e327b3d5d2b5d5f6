namespace Zomvara;

// Particles that levels ask for by name.
public sealed partial class scrVfxControl
{
    public const string ParticlePresetPath = "Presets/ParticleSystem Presets/";

    /// <summary>Makes sprites that cross a room. The level then sets how many, and starts them.</summary>
    [LevelCall]
    public ZVParticleSystem SpawnParticles(string spriteName, int room, string animationSheet, string animationName, float baseSpeed) =>
        new GameObject("Particles")
            .AddComponent<ZVParticleSystem>()
            .Setup(spriteName, room, NullIfEmpty(animationSheet), NullIfEmpty(animationName), baseSpeed);

    /// <summary>Lets something fall or rise through a room, for so many seconds; -1 is without end.</summary>
    [LevelCall]
    public ParticleSystem ShowParticlePreset(string presetName, float seconds, int room)
    {
        // The name may come from a level file, so it is looked up and never becomes a path.
        if (Templates.Find(ParticlePresetPath + presetName) is not { } preset)
            throw new ArgumentException($"There are no particles \"{presetName}\"");
        var particles = preset.Make<ParticleSystem>(gm.parentContainer);
        particles.transform.x += ZVRoom.RoomsXOffset * room;
        if (seconds != -1)
            Tween.Call(seconds, () => particles.gameObject.Destroy(), new() { unscaled = true, target = particles });
        return particles;
    }

    private static string? NullIfEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;
}
