/*
 * Writes the engine's frame count into the Text on the same object in each frame.
 */
namespace Zomvara;

public class ShowFrameCount : Component
{
    private Text text = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        text = GetComponent<Text>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        text.text = $"Frame: {Time.frameCount}";
    }
}
