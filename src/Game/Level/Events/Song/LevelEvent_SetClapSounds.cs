/*
 * Replaces the clap sounds of player 1, player 2 and the CPU, for either classic or oneshot rows.
 * Decode reads the three sounds, including the forms used by older files, and null means that a
 * clap is not to be changed. Prepare pairs each remaining sound with its game sound type in claps,
 * and Run then applies that list, so it relies on Prepare having run.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Changes the claps that answer hits.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, sortOffset: -1, actsOnItsOwnBar: true, categories: [EventCategory.Sounds])]
public sealed class LevelEvent_SetClapSounds : LevelEvent_Base
{
    [JsonProperty, ToggleGroup(options: [nameof(RowType.Classic), nameof(RowType.Oneshot)], multiline: true)]
    public RowType rowType { get; set; }

    [JsonProperty, Sound(optionsMethod: nameof(P1Options))]
    public SoundDataStruct? p1Sound { get; set; } = new("ClapHit");

    [JsonProperty, Sound(optionsMethod: nameof(P2Options)), Off]
    public SoundDataStruct? p2Sound { get; set; } = new("ClapHitP2");

    [JsonProperty, Sound(optionsMethod: nameof(CPUOptions)), Off]
    public SoundDataStruct? cpuSound { get; set; } = new("ClapHitCPU");

    /// <summary>
    /// Each of the three option methods passes the same lists, with the one for its own player
    /// first.
    /// </summary>
    public List<string> P1Options() =>
        SoundChoices.Names(ZVEditorConstants.ClapSoundsP1, ZVEditorConstants.ClapSoundsP2, ZVEditorConstants.ClapSoundsCPU);

    public List<string> P2Options() =>
        SoundChoices.Names(ZVEditorConstants.ClapSoundsP2, ZVEditorConstants.ClapSoundsP1, ZVEditorConstants.ClapSoundsCPU);

    public List<string> CPUOptions() =>
        SoundChoices.Names(ZVEditorConstants.ClapSoundsCPU, ZVEditorConstants.ClapSoundsP1, ZVEditorConstants.ClapSoundsP2);

    public override string GetTooltipText() =>
        TooltipText.Lines(
            ZVString.GetEnumValue(rowType),
            TextOf(nameof(p1Sound), p1Sound),
            TextOf(nameof(p2Sound), p2Sound),
            TextOf(nameof(cpuSound), cpuSound)
        );

    /// <summary>
    /// Gives null for a clap that is off, so that it has no text in the tooltip.
    /// </summary>
    private static string? TextOf(string key, SoundDataStruct? sound) =>
        sound is { } clap ? $"{ZVString.Get("editor.SetClapSounds." + key)} {clap.LocalizedName()} ({clap.volume}%)" : null;

    protected override void Decode(EventFields fields)
    {
        // The loose sounds are read before the base decodes and applied after it, so that they win
        // over its values; null keeps what the base left.
        var p1 = fields.TakeLooseSound(nameof(p1Sound), "p1");
        var p2 = fields.TakeLooseSound(nameof(p2Sound), "p2");
        var cpu = fields.TakeLooseSound(nameof(cpuSound), "cpu");
        base.Decode(fields);
        p1Sound = p1 ?? p1Sound;
        p2Sound = p2 ?? p2Sound;
        cpuSound = cpu ?? cpuSound;
        // Must stay ahead of the checks below. In a version 49 file with p2Used false, the CPU
        // still takes player 2's sound before that one is set to null.
        if (fields.Version <= 49)
            cpuSound = p2Sound;
        // Only an explicit false switches the clap off; a file without the key keeps it.
        if (fields["p1Used"].Kind == JsonKind.False)
            p1Sound = null;
        if (fields["p2Used"].Kind == JsonKind.False)
            p2Sound = null;
        if (fields["cpuUsed"].Kind == JsonKind.False)
            cpuSound = null;
    }

    private readonly List<(GameSoundType Type, SoundData Sound)> claps = [];

    public override IEnumerator<Wait> Prepare()
    {
        // The row type selects one of two sets of types, so an event for classic rows leaves the
        // claps of oneshot rows alone.
        var classic = rowType == RowType.Classic;
        Add(p1Sound, classic ? GameSoundType.ClapSoundP1Classic : GameSoundType.ClapSoundP1Oneshot);
        Add(p2Sound, classic ? GameSoundType.ClapSoundP2Classic : GameSoundType.ClapSoundP2Oneshot);
        Add(cpuSound, classic ? GameSoundType.ClapSoundCPUClassic : GameSoundType.ClapSoundCPUOneshot);
        return PrepareSounds(claps.Select(static c => c.Sound));

        void Add(SoundDataStruct? sound, GameSoundType type)
        {
            // Skipping null keeps the clap that is currently set.
            if (sound is { } chosen)
                claps.Add((type, chosen.ToSoundData()));
        }
    }

    public override void Run()
    {
        foreach (var (type, clap) in claps)
            ZVGameSounds.Set(type, clap.conductorFilename, clap.volumePercentage, clap.pitchPercentage, clap.panPercentage);
    }
}
