/*
 * Runs the text commands attached to clips. Setup subscribes the two handlers to the
 * CustomAnimation, and both pass their text to DoAnimationEvent, which queues it and hands it to
 * Run. A command may start a clip, whose first frame reports at once and re-enters
 * DoAnimationEvent; the queue and the runsEvents flag turn that recursion into a loop.
 */
namespace Zomvara;

// Commands that stand in a character's description, at frames and at the ends of clips.
public partial class scrChar
{
    /// <summary>A clip whose first frame plays that clip again would go on for ever.</summary>
    private const int MaxEventsPerFrame = 8;

    private readonly Queue<string> animationEvents = new();
    private int eventsThisFrame;
    private int frameOfEvents;
    private bool runsEvents;

    public void DoAnimationFrameEvent(CustomAnimation player, CustomAnimationClip clip, int frame)
    {
        if (clip.frameEvents?.GetValueOrDefault(frame) is { } text)
            DoAnimationEvent(text);
    }

    public void DoAnimationCompletedEvent(CustomAnimation player, CustomAnimationClip clip) => DoAnimationEvent(clip.endEvent ?? "");

    /// <summary>Runs "command: argument". What it starts itself waits until it is done.</summary>
    public void DoAnimationEvent(string eventInfo)
    {
        if (eventInfo == "")
            return;
        animationEvents.Enqueue(eventInfo);
        if (runsEvents)
            return;
        // The count restarts only in a new frame, so the limit covers all calls within one frame
        // together.
        if (frameOfEvents != Time.frameCount)
        {
            frameOfEvents = Time.frameCount;
            eventsThisFrame = 0;
        }
        runsEvents = true;
        try
        {
            while (animationEvents.TryDequeue(out var next))
            {
                // The ninth command logs the warning; later ones are dequeued silently, which
                // empties the queue.
                if (++eventsThisFrame <= MaxEventsPerFrame)
                    Run(next);
                else if (eventsThisFrame == MaxEventsPerFrame + 1)
                    Log.Warning(
                        $"{customAnimation.data.name}: its clips start each other without end; \"{next}\" and what follows in this frame is left out."
                    );
            }
        }
        finally
        {
            // Reset even if a command throws, or later events would only pile up.
            runsEvents = false;
        }
    }

    private void Run(string eventInfo)
    {
        // "playClip: happy" gives "playClip" and "happy"; text without a colon is ignored.
        if (eventInfo.Replace(" ", "").Split(':') is not [var command, var argument, ..])
            return;
        switch (command)
        {
            case "changeExpressionPrefix":
                expressionPrefix = argument;
                break;
            // TryParse also accepts numbers, so IsDefined turns away those without a member.
            case "changeCharacter" when Enum.TryParse(argument, out Character other) && other != Character.Custom && Enum.IsDefined(other):
                ChangeCharacter(other);
                break;
            case "playClip":
                PlayExpression(argument, disableOverride: true);
                break;
            case "playExpression":
                PlayExpression(argument);
                break;
        }
    }
}
