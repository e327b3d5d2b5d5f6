namespace Zomvara;

/// <summary>Keeps the letters of a canvas in the world as sharp as the screen can show them.</summary>
public sealed class AutoWorldCanvasScaler : ZVBase
{
    private Canvas canvas = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        canvas = GetComponent<Canvas>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        canvas.dynamicPixelsPerUnit = Screen.height / (int)scrVfxControl.ZVHeight;
    }
}
