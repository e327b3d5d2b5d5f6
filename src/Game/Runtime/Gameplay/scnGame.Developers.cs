using Zomvara.Engine;

namespace Zomvara;

/// <summary>Keys for developers, all with Shift.</summary>
public partial class scnGame
{
    private void DeveloperKeys()
    {
        if (Down(Key.A)) ToggleAutoplay();
        if (Down(Key.B)) Say("BEATSOUNDS", debugSettings.BeatSounds = !debugSettings.BeatSounds);
        if (Down(Key.F)) Say("STAY ON BAR", conductor!.stayOnBar = !conductor.stayOnBar);
        if (Down(Key.M)) Say("NURSE COUNT", nurseCount = !nurseCount);
        if (Down(Key.W)) WinLevel();
        if (Down(Key.Quote)) StopBeats(true, -1);
        if (Down(Key.RightBracket) || Down(Key.Digit9)) conductor!.ScrubToNextBar();
        if (Down(Key.Slash)) StartRoutine(conductor!.ScrubToBarNum(barToSkipToOnSlash));
        if (!Engine.Input.control) return;
        if (Down(Key.LeftBracket)) SpeedUp(0.5f);
        if (Down(Key.RightBracket)) SpeedUp(2);

        static bool Down(Key key) => Engine.Input.GetKeyDown(key);
        static void Say(string what, bool on) => LEDSign.status = $"{what} {(on ? "ON" : "OFF")}!";

        void SpeedUp(float factor)
        {
            SetVisualSpeed(visualSpeed / ZVTime.speed * factor);
            LEDSign.status = $"SPEED IS NOW {Time.timeScale}";
        }
    }
}
