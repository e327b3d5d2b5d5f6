namespace Zomvara;

// What a level does while rows are counted in, while health is low, and during a fake pause.
public partial class LevelBase
{
    /// <summary>Spotlights of these rooms light up for a count-in that names no rooms.</summary>
    private int[] OnTopRoomSelection = [scrVfxControl.AllRooms];

    public virtual void BeepReady(float beepPeriod, bool fromTop = false, int[]? rooms = null) =>
        Beep(0, beepPeriod, rooms, s => s.Flash(fromTop));

    public virtual void BeepGet(float beepPeriod, bool fromTop = false, int[]? rooms = null) =>
        Beep(1, beepPeriod, rooms, s => s.Show(0, fromTop));

    public virtual void BeepSet(float beepPeriod, bool fromTop = false, int[]? rooms = null) =>
        Beep(2, beepPeriod, rooms, s => s.Show(1, fromTop));

    public virtual void BeepGo(float beepPeriod, bool fromTop = false, int[]? rooms = null) =>
        Beep(3, beepPeriod, rooms, s => s.Hide(fromTop));

    /// <summary>The characters of oneshot rows play their expression for this step of the count, from 0 (ready) to 3 (go).</summary>
    [LevelCall]
    public virtual void PlayBeepAnimations(int beep, float beepPeriod)
    {
        foreach (var row in game.rows)
        {
            if (row.rowType != RowType.Oneshot || !row.ent.Exists() || row.ent.character is not { noBeep: false } singer)
                continue;
            var expression = singer.beepAnimName + beep;
            if (!singer.ExpressionExists(expression))
            {
                // Players' characters may lack later steps. The face of "get" would then stay for the rest of the level.
                if (singer.keepAnimation && singer.customAnimation.currentClip == singer.GetCustomExpression(singer.beepAnimName + 1))
                {
                    singer.keepAnimation = false;
                    singer.PlayExpression(GC.NeutralExpression);
                }
                continue;
            }
            singer.keepAnimation = beep == 1;
            singer.PlayExpression(expression, ignoreKeep: true, speedMultiplier: beepPeriod == 0 ? 1 : conductor.crotchet / beepPeriod);
        }
    }

    /// <summary>The spotlights of a room, or of the layer above all rooms.</summary>
    public OneshotSpotlights? GetOneshotSpotlights(int roomIndex) =>
        roomIndex == scrVfxControl.AllRooms ? Vfx.oneshotSpotlights : game.rooms.ElementAtOrDefault(roomIndex)?.oneshotSpotlights;

    [LevelCall]
    public virtual void OnEnterLowHealth()
    {
        Vfx.Flash(scrVfxControl.AllRooms, 0.5f, 1);
        Vfx.ShowLowHealth(true);
    }

    [LevelCall]
    public virtual void OnExitLowHealth() => Vfx.ShowLowHealth(false);

    /// <summary>The game looks paused while the music goes on.</summary>
    [LevelCall]
    public void ChallengeModeFakePause()
    {
        Vfx.SetOverlayToAlpha(0.6f, scrVfxControl.AllRooms);
        ZVTime.fakePauseEverything = true;
        game.SetVisualSpeed(0);
    }

    [LevelCall]
    public void ChallengeModeFakeResume()
    {
        Vfx.SetOverlayToAlpha(0, scrVfxControl.AllRooms);
        ZVTime.fakePauseEverything = false;
        game.SetVisualSpeed(specialSpeedHack);
    }

    private void Beep(int beep, float period, int[]? rooms, Action<OneshotSpotlights> light)
    {
        foreach (var room in rooms ?? OnTopRoomSelection)
            if (GetOneshotSpotlights(room) is { } lights)
                light(lights);
        PlayBeepAnimations(beep, period);
    }
}
