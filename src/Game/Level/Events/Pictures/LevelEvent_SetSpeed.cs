using Zomvara;

namespace ZVLevelEditor;

/// <summary>Changes the speed of everything that moves on the screen.</summary>
[LevelEventInfo]
public sealed class LevelEvent_SetSpeed : LevelEvent_Base, IDurationHaver
{
    /// <summary>The running change of speed. All events share it, because a new one replaces the last.</summary>
    private static Tween? setSpeedTween;

    [JsonProperty, FloatInfo(0), InputField("x")]
    public float speed { get; set; } = 1;

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; }

    [JsonProperty]
    public Ease ease { get; set; } = Ease.Linear;

    public static void ResetStatics() => setSpeedTween = null;

    public override string GetTooltipText() => $"{speed}";

    public override void Run() =>
        RunOnBeat(() =>
        {
            var now = game.visualSpeed / ZVTime.speed;
            Tween.Replace(
                ref setSpeedTween,
                Tween.To(
                    () => now,
                    v => game.SetVisualSpeed(v),
                    speed,
                    Seconds(duration),
                    new()
                    {
                        ease = ease,
                        unscaled = true,
                        target = game,
                    }
                )
            );
        });
}
