using Zomvara;

namespace ZVLevelEditor;

/// <summary>Changes who plays each row.</summary>
[LevelEventInfo(LevelEventExecutionTime.OnPrebar, categories: [EventCategory.Gameplay])]
public sealed class LevelEvent_ChangePlayersRows : LevelEvent_Base
{
    [JsonProperty, ToggleGroup]
    public PlayerMode playerMode { get; set; } = PlayerMode.OneOrTwoPlayers;

    [JsonProperty, FixedLength(GC.MaxRowCount)]
    public ZVPlayer[] players { get; set; } = ForEachRow(ZVPlayer.NoChange);

    /// <summary>For each row, the character on the marker that shows that the computer plays it.</summary>
    [JsonProperty, FixedLength(GC.MaxRowCount)]
    public Character[] cpuMarkers { get; set; } = ForEachRow(Character.Zuda);

    [JsonProperty(saveIfMethod: nameof(SaveFlashingIf)), DontShow]
    public bool flashingOnBeat { get; set; } = true;

    public bool SaveFlashingIf() => !flashingOnBeat;

    public override string GetTooltipText() => ZVString.GetEnumValue(playerMode);

    protected override void Decode(EventFields fields)
    {
        base.Decode(fields);
        if (!fields.Has(nameof(flashingOnBeat)))
            flashingOnBeat = fields.Version > 24;
        if (!fields.Has(nameof(cpuMarkers)))
            cpuMarkers = ForEachRow(Character.None);
    }

    private static T[] ForEachRow<T>(T value) => [.. Enumerable.Repeat(value, GC.MaxRowCount)];

    private bool ForOnePlayer => playerMode == PlayerMode.OnePlayer || playerMode == PlayerMode.OneOrTwoPlayers && !GC.twoPlayerMode;
    private bool Warns => !game.currentLevel.disableRowChangeWarningFlashes;

    public override void Run() =>
        RunOnBeat(() => game.ChangeRowPlayers(ForOnePlayer, players, beat - 1, 0, flashingOnBeat, Warns, cpuMarkers));

    /// <summary>The usual action would change the players once more, on a beat that has to do with the event and not with its tag.</summary>
    public override bool hasTaggedSpecialMethod => true;

    public override void TaggedActionVariant() =>
        game.ChangeRowPlayersImmediately(ForOnePlayer, players, beat - 1, 0, flashingOnBeat, Warns, cpuMarkers);
}
