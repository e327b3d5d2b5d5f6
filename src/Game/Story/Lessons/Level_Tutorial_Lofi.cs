/*
 * Loads a spider, hidden at first, and lets the chart lower it, raise it and switch its hand;
 * LoadBigAssets has to run before these calls, which use the spider unchecked.
 */
namespace Zomvara;

/// <summary>"The Spider Sits One Out": the chart lowers a spider onto the press that it takes.</summary>
public sealed class Level_Tutorial_Lofi(ZVLevelData data) : LevelBase(data)
{
    private Spider spider = null!;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        spider = LoadPublicPrefab("Spiders/Spiders").GetComponent<Spider>()!;
        spider.transform.localPosition = new(112, 320, 0);
        spider.gameObject.SetActive(false);
        yield return Wait.Frame;
    }

    [LevelCall]
    public void LowerSpider(bool bigSpider)
    {
        spider.gameObject.SetActive(true);
        spider.Lower(bigSpider);
    }

    [LevelCall]
    public void RaiseSpider(bool bigSpider)
    {
        spider.gameObject.SetActive(true);
        spider.Raise(bigSpider);
    }

    /// <summary>
    /// Switches only the hand's own object and, unlike LowerSpider and RaiseSpider, doesn't
    /// activate the spider.
    /// </summary>
    [LevelCall]
    public void ToggleHand(bool enable) => spider.handTrans.gameObject.SetActive(enable);
}
