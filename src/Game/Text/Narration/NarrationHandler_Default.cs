namespace Zomvara;

/// <summary>Speaks through the operating system.</summary>
public sealed class NarrationHandler_Default : NarrationHandler
{
    private bool startup;

    public override bool IsEnabled => Speech.enabled;
    public override bool IsSpeaking => Speech.isSpeaking;

    protected override void InternalSay(string text) => Speech.Say(text);

    protected override void InternalStop() => Speech.Stop();

    protected override void InternalEnableAccessability(bool enable) => Speech.enabled = enable;

    protected override void InternalSetSpeed(int speed) => Speech.rate = speed;

    protected override void InternalSetVolume(int volume) => Speech.volume = volume;

    /// <summary>Takes effect once a run. A later change waits for the next start.</summary>
    protected override void InternalToggleSAPI(bool enable)
    {
        if (startup)
            return;
        startup = true;
        WindowsTTS.ToggleSAPI(enable);
    }
}
