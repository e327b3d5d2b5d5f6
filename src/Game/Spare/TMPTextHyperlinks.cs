namespace Zomvara;

/// <summary>Opens the web address of a link tag of the rich text that it watches when it is clicked.</summary>
public sealed class TMPTextHyperlinks : ZVBase
{
    public RichText text = null!;

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        if (Input.GetMouseButtonDown(0) && text.LinkAt(Input.mousePosition) is { } address)
            App.OpenAddress(address);
    }
}
