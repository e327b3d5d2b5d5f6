/*
 * Keeps a short history of where a sprite was and shows a paler copy at each of those places. The
 * copies are made when the trail is first turned on, and later only shown or hidden. At each
 * frame's end, OnFrameEnd first places the copies from the history and then records the present
 * place, so the first copy is one frame behind.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Fading copies of a fast sprite, each a frame behind the next.</summary>
public sealed class SpeedTrail : ZVBase
{
    private readonly record struct Place(Vector3 Position, Quaternion Rotation, Vector3 Scale, Sprite? Sprite);

    /// <summary>How many frames the trail lasts. The last two copies would lie under the sprite or be clear, and aren't made.</summary>
    public int length = 5;

    private readonly List<SheetSprite> trails = [];

    /// <summary>Where the sprite was, the last frame first.</summary>
    private readonly List<Place> past = [];
    private SheetSprite orig = null!;

    public void SetTrailActive(bool active)
    {
        if (active && trails.Count == 0)
            MakeTrail();
        // Otherwise the copies would show up at places from before the trail was turned off.
        past.Clear();
        foreach (var copy in trails)
            copy.gameObject.SetActive(active);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        orig = GetComponent<SheetSprite>()!;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        SetTrailActive(true);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        SetTrailActive(false);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // The copies are siblings of the sprite, not children, so they don't go with it; some may
        // already be gone with the parent.
        foreach (var copy in trails)
            if (copy.Exists())
                copy.gameObject.Destroy();
    }

    protected override void OnFrameEnd()
    {
        base.OnFrameEnd();
        for (var i = 0; i < trails.Count; i++)
        {
            var copy = trails[i];
            // Right after a start the history is short, so the copies appear one by one.
            copy.visible = orig.visible && i < past.Count;
            if (!copy.visible)
                continue;
            var place = past[i];
            copy.transform.position = place.Position;
            copy.transform.rotation = place.Rotation;
            copy.transform.localScale = place.Scale;
            copy.sprite = place.Sprite;
            // At length 5 the three copies get 3/5, 2/5 and 1/5 of the sprite's alpha. The float
            // comes first, which keeps this from being an integer division.
            copy.color = orig.color.WithAlpha(orig.color.a * (length - 2 - i) / length);
        }
        if (!orig.visible)
            return;
        // With three copies, the oldest of three places goes before a new one is put in front.
        if (past.Count > 0 && past.Count == trails.Count)
            past.RemoveAt(past.Count - 1);
        past.Insert(0, new Place(transform.position, transform.rotation, transform.localScale, orig.sprite));
    }

    private void MakeTrail()
    {
        for (var i = 0; i < length - 2; i++)
            trails.Add(
                new GameObject("(Trail) " + name, transform.parent) { layer = gameObject.layer }.AddComponent<SheetSprite>(s =>
                {
                    s.sortingLayer = orig.sortingLayer;
                    s.sortingOrder = orig.sortingOrder - 1 - i;
                    s.visible = false;
                })
            );
    }
}
