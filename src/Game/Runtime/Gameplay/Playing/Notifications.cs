using System.Numerics;

namespace Zomvara;

/// <summary>
/// Messages of a phone that distract the player in one of the levels. Either a single one slides in, or many cover the picture.
/// </summary>
public sealed class Notifications : ZVBase
{
    private const int Heap = 14;
    private const float Width = 190;
    private const float Height = 34;
    private const float SlideSeconds = 0.5f;
    private const float StaySeconds = 6;
    private const float Dim = 0.5f;
    private const float GrowSeconds = 0.4f;
    private const float GrowAfter = 0.04f;
    private const float ShrinkSeconds = 0.2f;
    private const float ShrinkAfter = 0.015f;

    private string frame = "panel";
    private readonly List<RectTransform> heap = [];
    private RectTransform? single;
    private CanvasGroup? singleLook;
    private Routine? running;

    /// <summary>Before the first message: chooses the phone whose messages these are.</summary>
    public void Setup(Platform platform) => frame = platform == Platform.Android ? "panel_flat" : "panel";

    public void ShowOne()
    {
        if (conductor!.isScrubbing)
            return;
        Ring("level.InsomniacHard.distraction", flipsQueue: false);
        running?.Stop();
        single ??= Make("level.InsomniacHard.distraction", TextAnchor.UpperCenter, 0, Height);
        singleLook ??= single.gameObject.GetOrAddComponent<CanvasGroup>();
        running = StartRoutine(PassBy(single, singleLook));
    }

    public void HideOne()
    {
        if (running is null)
            return;
        running.Stop();
        running = null;
        singleLook!.TweenAlpha(0, SlideSeconds);
        Darken(0);
    }

    public void ShowHeap()
    {
        var dice = new Random(Heap);
        for (var k = 0; k < Heap; k++)
        {
            if (heap.Count <= k)
                heap.Add(Make("level.InsomniacHard.distractionShort", TextAnchor.MiddleCenter, dice.Next(-80, 80), dice.Next(-80, 80)));
            heap[k].localScale = Vector3.Zero;
            heap[k]
                .TweenScale(
                    1,
                    GrowSeconds,
                    new()
                    {
                        ease = Ease.InOutBack,
                        delay = GrowAfter * k,
                        onComplete = static () => Ring("level.InsomniacHard.distractionShort", flipsQueue: true),
                    }
                );
        }
    }

    public void HideHeap()
    {
        for (var k = 0; k < heap.Count; k++)
            heap[k].TweenScale(0, ShrinkSeconds, new() { ease = Ease.InOutBack, delay = ShrinkAfter * k });
    }

    private IEnumerator<Wait> PassBy(RectTransform message, CanvasGroup look)
    {
        look.alpha = 1;
        message.anchoredY = Height;
        Vfx.SetOverlayToAlpha(0, -1);
        Darken(Dim);
        message.TweenAnchoredY(0, SlideSeconds, new() { ease = Ease.InOutQuad });
        yield return Wait.Seconds(SlideSeconds + StaySeconds);
        message.TweenAnchoredY(Height, SlideSeconds, new() { ease = Ease.InOutQuad });
        Darken(0);
        running = null;
    }

    private static void Darken(float alpha) => Vfx.GetRoomOverlay(-1).TweenColorTo(Color.black.WithAlpha(alpha), SlideSeconds);

    private static void Ring(string text, bool flipsQueue)
    {
        PlaySound("note", 1, ZVUtils.GetMixerGroup("Distractions"), ZVTime.speed);
        Narration.Say(ZVString.Get(text), NarrationCategory.Notification, flipsQueue);
    }

    private RectTransform Make(string text, TextAnchor edge, float x, float y)
    {
        var panel = UI.Panel(transform, "Message", frame).rectTransform.Put(edge, x, y, Width, Height);
        // The paper ends before its shadow, on the right and below.
        UI.Label(panel, ZVString.Get(text), TextAnchor.MiddleCenter).rectTransform.Fill(6, 7, 12, 2);
        return panel;
    }
}
