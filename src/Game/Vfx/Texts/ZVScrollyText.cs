using System.Numerics;

namespace Zomvara;

/// <summary>A word that flies across a room behind its rows. It waits hidden until it is sent.</summary>
public sealed class ZVScrollyText : ZVBase
{
    private const int UsualSize = 8;
    private const int MaxTexts = 400;
    private const int MaxLetters = 200;
    private const float BeyondTheEdge = 1.5f;
    private const float RandomColorStrength = 0.8f;
    private static readonly Color usual = new(0.5f, 0.5f, 0.5f);

    public TextMesh textMesh = null!;
    public float xOffset;
    public float scaleValue = 1;
    public float beatsToTravel = 1;

    /// <summary>From left to right.</summary>
    public bool reverse;
    public Ease ease = Ease.Linear;
    private Tween? flight;
    private bool isFree;
    private int sentInFrame;

    /// <summary>All words that a scene can have have been sent in this frame.</summary>
    public static bool AllJustSent => Vfx.scrollyTexts.Count == MaxTexts && Vfx.scrollyTexts.Peek().sentInFrame == Time.frameCount;

    /// <summary>One that has arrived flies again; so does the one that was sent first when there are too many.</summary>
    public static ZVScrollyText Create()
    {
        var all = Vfx.scrollyTexts;
        var text = all.Count == MaxTexts || all.TryPeek(out var first) && first.isFree ? all.Dequeue() : Make();
        text.isFree = false;
        all.Enqueue(text);
        return text;
    }

    private static ZVScrollyText Make() =>
        GameObject.Assemble(static () =>
        {
            var text = TextMesh.Make(gm.parentContainer, "ScrollyText");
            // Before all scenery
            text.sortingLayer = SortingLayer.BackgroundParticles;
            text.gameObject.SetActive(false);
            return text.gameObject.AddComponent<ZVScrollyText>(s => s.textMesh = text);
        });

    /// <param name="y">From the upper edge, in the middle of where it may fly.</param>
    public ZVScrollyText Setup(
        string text,
        float y,
        float beatsToTravel,
        Ease easeType,
        float randomOffset,
        float randomScale,
        bool randomColors,
        Color? color,
        int roomIndex,
        bool reverse
    )
    {
        text = text.Truncate(MaxLetters)!;
        name = "ScrollyText: " + text;
        gameObject.SetActive(false);
        flight?.Kill();
        this.beatsToTravel = beatsToTravel;
        ease = easeType;
        this.reverse = reverse;
        xOffset = roomIndex * ZVRoom.RoomsXOffset;
        textMesh.text = text;
        textMesh.fontSize = UsualSize;
        textMesh.font = ZVString.GetAppropiateFontForString(text);
        textMesh.anchor = reverse ? TextAnchor.MiddleRight : TextAnchor.MiddleLeft;
        scaleValue = Random.Shared.NextSingle() * randomScale + 1 - randomScale / 2;
        transform.localScale = new Vector3(scaleValue, scaleValue, 1);
        var height = scrVfxControl.CanvasHeight - (Random.Shared.NextSingle() * randomOffset + y - randomOffset / 2);
        transform.position = new Vector3((reverse ? 0 : scrVfxControl.CanvasWidth) + xOffset, height, 0);
        textMesh.color = randomColors ? Vfx.GetRandomColor().WithAlpha(RandomColorStrength) : color ?? usual;
        return this;
    }

    public void Run()
    {
        sentInFrame = Time.frameCount;
        gameObject.SetActive(true);
        var way = MathF.Max(scrVfxControl.CanvasWidth * BeyondTheEdge, textMesh.size.X) * scaleValue;
        flight = transform.TweenX(
            xOffset + (reverse ? scrVfxControl.CanvasWidth + way : -way),
            beatsToTravel * conductor.unscaledCrotchet,
            new() { ease = ease, onComplete = Arrive }
        );
    }

    private void Arrive()
    {
        isFree = true;
        gameObject.SetActive(false);
    }
}
