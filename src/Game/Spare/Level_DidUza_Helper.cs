namespace Zomvara;

/// <summary>Lets the sound go on when somebody presses during the last word of "The Short Cut".</summary>
public sealed class Level_DidUza_Helper : ZVBase
{
    private const int LastWordBar = 33;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (ZVInput.anyPlayerPress && conductor.barNumber == LastWordBar)
            conductor.Pause(false);
    }
}
