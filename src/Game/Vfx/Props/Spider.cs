using System.Numerics;

namespace Zomvara;

/// <summary>A small and a big spider on threads. What the big one holds stays level.</summary>
public sealed class Spider : ZVBase
{
    public Transform smallSpiderTrans = null!;
    public Transform bigSpiderTrans = null!;
    public Transform handTrans = null!;

    /// <summary>The height of a spider that is down.</summary>
    public float minHeight;

    /// <summary>The height of a spider that is up.</summary>
    public float maxHeight;
    public float animationDuration = 1;
    public Ease lowerEase = Ease.OutQuad;
    public Ease raiseEase = Ease.InQuad;

    public void Lower(bool bigSpider) => Move(bigSpider, minHeight, lowerEase);

    public void Raise(bool bigSpider) => Move(bigSpider, maxHeight, raiseEase);

    protected override void OnCreate()
    {
        base.OnCreate();
        smallSpiderTrans.y = bigSpiderTrans.y = maxHeight;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        handTrans.rotation = Quaternion.Identity;
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.PublicPrefabPath + "Spiders/Spiders",
            static root =>
                root.AddComponent<Spider>(spiders =>
                {
                    // Down, the big one sits on the press, and the small one watches from the sixth beat.
                    spiders.minHeight = -36;
                    spiders.maxHeight = 67;
                    spiders.smallSpiderTrans = Picture(root.transform, "Small", 72, 0);
                    spiders.bigSpiderTrans = Picture(root.transform, "Big", 117, 1);
                    spiders.handTrans = Picture(spiders.bigSpiderTrans, "Hand", 18, 2);
                    spiders.handTrans.y = -173;
                })
        );

    private static Transform Picture(Transform parent, string name, float x, int order)
    {
        const int firstOrder = 50;
        var picture = new GameObject(name, parent) { transform = { localPosition = new Vector3(x, 0, 0) } }.AddComponent<SheetSprite>();
        picture.sprite = Resources.LoadSprite("Places/Spider_" + name);
        picture.sortingLayer = SortingLayer.Foreground;
        picture.sortingOrder = firstOrder + order;
        return picture.transform;
    }

    private void Move(bool bigSpider, float height, Ease ease)
    {
        var spider = bigSpider ? bigSpiderTrans : smallSpiderTrans;
        Tweens.Kill(spider);
        spider.TweenLocalY(height, animationDuration, new() { ease = ease });
    }
}
