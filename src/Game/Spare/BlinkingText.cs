namespace Zomvara;

/// <summary>A text that appears and disappears with the beat.</summary>
public sealed class BlinkingText : InvisibleEntity
{
    public override void OnBeat()
    {
        base.OnBeat();
        if (GetComponent<TextMesh>() is { } text)
            text.enabled = !text.enabled;
    }
}
