/*
 * Swaps sounds that the game plays by itself, either one type or the members of a group. Decode
 * also converts older layouts, so that afterwards place i in sounds means member i of the group.
 * The sound type determines when the event runs, which UpdateExecutionTime keeps up to date.
 * Prepare collects the used sounds in changes, and Run applies them through Change on the beat or
 * ahead of the bar.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Replaces a sound that the game plays by itself. Some types stand for a group of sounds, one for each member.</summary>
[LevelEventInfo(sortOffset: -1, categories: [EventCategory.Sounds])]
public sealed class LevelEvent_SetGameSound : LevelEvent_Base
{
    [
        JsonProperty,
        Dropdown(
            [
                nameof(GameSoundType.SmallMistake),
                nameof(GameSoundType.BigMistake),
                nameof(GameSoundType.Hand1PopSound),
                nameof(GameSoundType.Hand2PopSound),
                nameof(GameSoundType.HeartExplosion),
                nameof(GameSoundType.HeartExplosion2),
                nameof(GameSoundType.HeartExplosion3),
                nameof(GameSoundType.Skipshot),
                nameof(GameSoundType.ClapSoundHold),
                nameof(GameSoundType.PulseSoundHold),
                nameof(GameSoundType.ClapSoundHoldP2),
                nameof(GameSoundType.PulseSoundHoldP2),
                nameof(GameSoundType.FreezeshotSound),
                nameof(GameSoundType.BurnshotSound),
                nameof(GameSoundType.HoldshotSound),
            ],
            multiline: true
        )
    ]
    public GameSoundType soundType
    {
        get;
        set
        {
            // Stored first, because UpdateExecutionTime reads the property. The initial value
            // below bypasses this setter, so Init makes the same call for an event whose type is
            // never assigned.
            field = value;
            UpdateExecutionTime();
        }
    } = GameSoundType.SmallMistake;

    [JsonProperty, SetGameSound]
    public SoundDataStruct[] sounds { get; set; } = [new("")];

    /// <summary>
    /// Follows executionTime, and so changes along with the sound type.
    /// </summary>
    public override bool actsOnItsOwnBar => executionTime == LevelEventExecutionTime.OnPrebar;

    public override string GetTooltipText() => ZVString.GetEnumValue(soundType);

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        // Has to follow the base, because ReadOldSounds needs the decoded soundType to find the
        // group.
        if (!fields.Has(nameof(sounds)))
            ReadOldSounds(fields);
    }

    protected override void Init()
    {
        base.Init();
        UpdateExecutionTime();
    }

    /// <summary>Whether the sound changes on the event's beat. All other sounds change ahead of the bar.</summary>
    private void UpdateExecutionTime()
    {
        // The range depends on the order in which GameSoundType declares its members.
        var onBeat = soundType is >= GameSoundType.SmallMistake and <= GameSoundType.HeartExplosion;
        executionTime = onBeat ? LevelEventExecutionTime.OnBar : LevelEventExecutionTime.OnPrebar;
        sortOrderOffset = onBeat ? 0 : -10;
    }

    /// <summary>Reads the sounds of old files: a list "soundSubtypes", or a single sound whose values belong to the event itself.</summary>
    private void ReadOldSounds(EventFields fields)
    {
        var subtypes = fields["soundSubtypes"];
        if (subtypes.Kind == JsonKind.List)
        {
            var read = new List<SoundData>();
            foreach (var element in subtypes.Elements)
            {
                var sound = new SoundData("");
                sound.Decode(element);
                read.Add(sound);
            }
            // Each names its place in the group, and they can stand in another order.
            var members = ZVEditorConstants.gameSoundGroups.GetValueOrDefault(soundType, []);
            // Sorting by place makes the index in sounds match the index in the group. For a type
            // without a group every place is -1, and the stable sort keeps the order of the file.
            sounds = [.. read.OrderBy(sound => Array.IndexOf(members, sound.groupSubtype)).Select(SoundDataStruct.FromSoundData)];
            return;
        }
        if (SoundDataStruct.FromLooseKeys(fields.Json) is not { } loose)
            return;
        // This stands if no group contains the type: one sound for one type.
        sounds = [loose];
        foreach (var (group, members) in ZVEditorConstants.gameSoundGroups)
        {
            var place = Array.IndexOf(members, soundType);
            if (place < 0)
                continue;
            // An old file could name a member directly, so the type is raised to its group. The
            // setter then also updates the execution time.
            soundType = group;
            // With the type at place 1 of a group of three, the result is unused, loose, unused,
            // so Prepare changes that one member alone.
            sounds = [.. members.Select((_, i) => i == place ? loose : new SoundDataStruct("", used: false))];
            return;
        }
    }

    private readonly List<(GameSoundType Type, SoundData Sound)> changes = [];

    public override IEnumerator<Wait> Prepare()
    {
        // The members of a group have sounds of their own only where the file has several.
        var members = sounds.Length >= 2 ? ZVEditorConstants.gameSoundGroups.GetValueOrDefault(soundType) : null;
        // Without a group, every used sound is listed under soundType itself. With one, the
        // shorter of the two arrays ends the loop, and unused sounds are skipped without moving
        // the rest.
        for (var i = 0; i < sounds.Length && (members is null || i < members.Length); i++)
            if (sounds[i].used)
                changes.Add((members?[i] ?? soundType, sounds[i].ToSoundData()));
        return PrepareSounds(changes.Select(static c => c.Sound));
    }

    public override void Run()
    {
        // Types that change on the beat wait for it; the others are applied as soon as the event
        // runs, ahead of the bar.
        if (executionTime == LevelEventExecutionTime.OnBar)
            RunOnBeat(Change);
        else
            Change();
    }

    private void Change()
    {
        // An empty filename means the default sound, though the volume, pitch and pan still come
        // from the event.
        foreach (var (type, sound) in changes)
            ZVGameSounds.Set(
                type,
                string.IsNullOrEmpty(sound.filename) ? DefaultSound(type) : sound.conductorFilename,
                sound.volumePercentage,
                sound.pitchPercentage,
                sound.panPercentage
            );
    }

    /// <summary>
    /// Hand pops are asked of the game for each player. Other types come from a table, and one that
    /// is missing there gives an empty name instead of null.
    /// </summary>
    private static string DefaultSound(GameSoundType type) =>
        type switch
        {
            GameSoundType.Hand1PopSound => game.GetPlayerHandPopSound(isPlayer1: true),
            GameSoundType.Hand2PopSound => game.GetPlayerHandPopSound(isPlayer1: false),
            _ => ZVGameSounds.defaultSounds.GetValueOrDefault(type).filename ?? "",
        };
}
