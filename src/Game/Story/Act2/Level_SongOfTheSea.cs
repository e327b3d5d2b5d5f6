namespace Zomvara;

/// <summary>Rodney is dressed for a pool that is shut. Each press sounds the note that a running line has reached.</summary>
public sealed class Level_SongOfTheSea(ZVLevelData data) : LevelBase(data)
{
    private const int LowestNote = 50;
    private const int HighestNote = 81;
    private const int Fifth = 7;
    private const float NoteVolume = 0.25f;

    /// <summary>Before those who look in, and behind the counter.</summary>
    private const int OrderOutside = -95;

    public readonly Dictionary<int, AudioClip> noteSounds = [];
    public readonly int[] notes = SeaMelody.Read();

    /// <summary>-1 until it is first needed.</summary>
    private int zuredaSortOrder = -1;

    public override bool ignoresDrumMode => true;

    private Tide tide = null!;

    private PoolCorner pool = null!;

    private static ZVCoffeeShop? coffeeShop => game.rooms[0].coffeeShop;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        pool = new PoolCorner();
        tide = new Tide("Sea_Day");
        for (var note = LowestNote; note <= HighestNote; note++)
            if (AudioManager.Instance?.FindOrLoadAudioClip(note.ToString()) is { } clip)
                noteSounds[note] = clip;
        yield return Wait.Frame;
    }

    /// <summary>Player 2 plays a fifth lower.</summary>
    [LevelCall]
    public void PlayNote(bool p2)
    {
        var step = (int)MathF.Floor(conductor.currentBeat * 4);
        var bar = conductor.barNumberUpdateOnBar - SeaMelody.FirstBar;
        if (bar < 0 || step is < 0 or >= SeaMelody.StepsInBar)
            return;
        var note = notes.ElementAtOrDefault(bar * SeaMelody.StepsInBar + step);
        if (note == 0 || !noteSounds.TryGetValue(p2 ? note - Fifth : note, out var clip))
            return;
        var group = ZVUtils.GetMixerGroup(p2 ? "PlayerTwoHandPops" : "PlayerOneHandPops");
        AudioManager.PlayExternal(clip, Audio.Time, NoteVolume, ignoreListenerPause: true, group, pitch: 1, pan: 0);
    }

    /// <summary>The sea of which he is told comes in.</summary>
    /// <param name="height">From the lower edge; 0 is dry.</param>
    [LevelCall]
    public void RiseSea(float height, float beats) => tide.Rise(height, conductor.DurationBeatsToTime(beats));

    [LevelCall]
    public void ShowPool(bool night, float beats) => pool.Show(night, conductor.DurationBeatsToTime(beats));

    [LevelCall]
    public void OpenDoor() => coffeeShop?.OpenDoor(open: true, slow: true);

    [LevelCall]
    public void CloseDoor() => coffeeShop?.OpenDoor(open: false, slow: true);

    /// <summary>Puts whoever lies in the first row outside the café, or back.</summary>
    [LevelCall]
    public void MoveZuredaLayer(bool bg)
    {
        if (game.rows[0].ent?.character.sprite is not { } body)
            return;
        if (zuredaSortOrder == -1)
            zuredaSortOrder = body.sortingOrder;
        body.sortingOrder = bg ? (pool.isShown ? PoolCorner.OrderOutside : OrderOutside) : zuredaSortOrder;
        body.sortingLayer = bg ? SortingLayer.Background : SortingLayer.Default;
    }
}
