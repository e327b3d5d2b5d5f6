namespace ZVLevelEditor;

public sealed partial class LevelEvent_Stutter
{
    public override IEnumerator<Wait> Prepare()
    {
        foreach (var room in rooms)
            game.rooms[room].stutter.enabled = true;
        return base.Prepare();
    }

    /// <summary>The pictures are recorded from the source beat on, so this must not wait for the event's own.</summary>
    public override void Run()
    {
        foreach (var room in rooms)
        {
            var stutter = game.rooms[room].stutter;
            if (action == StutterAction.Add)
                stutter.AddStutter(beat - 1, sourceBeat - 1, length, loops, false, 1);
            else
                stutter.EndStutterOnBeat(beat - 1);
        }
    }
}
