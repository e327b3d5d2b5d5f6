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

    private void Move(bool bigSpider, float height, Ease ease)
    {
        var spider = bigSpider ? bigSpiderTrans : smallSpiderTrans;
        Tweens.Kill(spider);
        spider.TweenLocalY(height, animationDuration, new() { ease = ease });
    }
}
