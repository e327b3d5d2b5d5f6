/*
 * Copies the followed text into the Text on its own object in each frame, so textToFollow must be
 * set before the first one.
 */
namespace Zomvara;

/// <summary>Says what another text says: its shadow.</summary>
public sealed class scrTextBehind : ZVBase
{
    public Text textToFollow = null!;
    private Text thisText = null!;

    protected override void OnStart()
    {
        base.OnStart();
        thisText = GetComponent<Text>()!;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        thisText.text = textToFollow.text;
    }
}
