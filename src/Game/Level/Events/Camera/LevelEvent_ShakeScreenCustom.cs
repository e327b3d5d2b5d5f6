/*
 * Shakes rooms in one of four ways, with values set in the event. Run turns the duration into
 * seconds and the frequency into a whole number, then passes them to the shake that shakeType
 * names. The two Enable methods tell which values a kind uses; they also decide which lines the
 * tooltip shows.
 */
using Zomvara;

namespace ZVLevelEditor;

/// <summary>Shakes rooms with a strength and a duration of the author's choice.</summary>
[LevelEventInfo(roomsUsage: RoomsUsage.ManyRoomsAndOnTop, categories: [EventCategory.CamFX])]
public sealed class LevelEvent_ShakeScreenCustom : LevelEvent_Base
{
    [JsonProperty]
    public EditorShakeType shakeType { get; set; }

    [JsonProperty, FloatInfo(0), InputField("beats")]
    public float duration { get; set; } = 0.5f;

    [JsonProperty, FloatInfo(0, 50)]
    public float amplitude { get; set; } = 1;

    [JsonProperty(enableIfMethod: nameof(EnableFrequencyIf)), FloatInfo(0, 50)]
    public float frequency { get; set; } = 10;

    [JsonProperty(enableIfMethod: nameof(EnableFadeOutIf)), Checkbox]
    public bool fadeOut { get; set; }

    /// <summary>Whether the duration is in beats instead of seconds.</summary>
    [JsonProperty, ToggleGroup]
    public bool useBeats { get; set; }

    /// <summary>
    /// Has to match the switch in Run, where only the Normal branch does without frequency.
    /// </summary>
    public bool EnableFrequencyIf() => shakeType != EditorShakeType.Normal;

    /// <summary>
    /// Only these two branches of Run pass fadeOut on.
    /// </summary>
    public bool EnableFadeOutIf() => shakeType is EditorShakeType.Smooth or EditorShakeType.Rotate;

    public override string GetTooltipText() =>
        TooltipText.Lines(
            ZVString.GetEnumValue(shakeType),
            TooltipText.Named("editor.ShakeScreenCustom.amplitude", amplitude),
            EnableFrequencyIf() ? TooltipText.Named("editor.ShakeScreenCustom.frequency", frequency) : null,
            EnableFadeOutIf() && fadeOut ? ZVString.Get("editor.ShakeScreenCustom.fadeOut") : null
        );

    public override void Run()
    {
        // The negated test also stops NaN, which a test for zero or less would let through.
        if (!(duration > 0))
            return;
        // With a duration of 0.5, useBeats means half a beat; otherwise it is half a second.
        var seconds = useBeats ? Seconds(duration) : duration;
        // Smooth and Rotate get ten times the frequency, so 10 becomes 100, while BassDrop rounds
        // the plain value.
        var vibrato = (int)MathF.Round(frequency * 10);
        RunOnBeatInRooms(room =>
        {
            switch (shakeType)
            {
                case EditorShakeType.Smooth:
                    Vfx.ShakeCamSmooth(seconds, amplitude, room, vibrato, fadeOut);
                    break;
                case EditorShakeType.Rotate:
                    Vfx.ShakeCamRotate(seconds, amplitude, room, vibrato, fadeOut);
                    break;
                case EditorShakeType.BassDrop:
                    Vfx.BassDropNew(room, amplitude, seconds, seconds * 1.5f, (int)MathF.Round(frequency));
                    break;
                default:
                    // This shake counts real seconds: at other speeds of the level, and after a jump of the song clock, it would miss its beats.
                    if (!conductor.isScrubbing)
                        ZVUtils.ShakeWithDuration(
                            Vfx.GetCamera(room),
                            useBeats ? seconds / ZVTime.speed : seconds,
                            (int)MathF.Round(amplitude)
                        );
                    break;
            }
        });
    }
}
