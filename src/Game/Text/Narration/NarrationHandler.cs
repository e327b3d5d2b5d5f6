/*
 * Puts one availability check in front of the speech calls. The public methods test
 * Narration.IsAvailable and only then pass on to the protected Internal methods, which a derived
 * class such as NarrationHandler_Default implements; otherwise they return silently. IsEnabled and
 * IsSpeaking don't go through that check and ask the derived class directly.
 */
namespace Zomvara;

/// <summary>Speaks texts. Where narration isn't available, no call reaches the derived class.</summary>
public abstract class NarrationHandler
{
    /// <summary>True while speech is switched on.</summary>
    public abstract bool IsEnabled { get; }

    public abstract bool IsSpeaking { get; }
    protected abstract void InternalSay(string text);
    protected abstract void InternalStop();
    protected abstract void InternalEnableAccessability(bool enable);
    protected abstract void InternalToggleSAPI(bool enable);
    protected abstract void InternalSetSpeed(int speed);
    protected abstract void InternalSetVolume(int volume);

    public void Say(string text)
    {
        // Colour tags are markup for the screen, so they are removed here and the derived class
        // gets the text without them.
        if (Narration.IsAvailable)
            InternalSay(text.RemoveRichTextColorTags());
    }

    public void Stop()
    {
        if (Narration.IsAvailable)
            InternalStop();
    }

    public void EnableAccessability(bool enable)
    {
        if (Narration.IsAvailable)
            InternalEnableAccessability(enable);
    }

    public void ToggleSAPI(bool enable)
    {
        if (Narration.IsAvailable)
            InternalToggleSAPI(enable);
    }

    public void SetSpeed(int speed)
    {
        if (Narration.IsAvailable)
            InternalSetSpeed(speed);
    }

    public void SetVolume(int volume)
    {
        if (Narration.IsAvailable)
            InternalSetVolume(volume);
    }
}
