/*
 * Lays out the tabs of a page side by side and slides a bar under the current one. Initialize has
 * to run first, because AddIcon and UpdateSelector both use the tab width that it works out. The
 * index given to AddIcon has to be the tab's index in the categories of the page, since the bar
 * follows currentCategoryIndex.
 */
namespace Zomvara;

/// <summary>The row of tabs at the top of a page.</summary>
public sealed class PauseModeCategorySelector : ZVBase
{
    private const float SlideSeconds = 0.2f;
    private const float Inset = 3;
    private const float BarHeight = 2;

    public RectTransform selector = null!;
    private PauseMenuMode mode = null!;
    private float selectorSpaceWidth;

    /// <summary>
    /// The page needs its categories before this call, because the width is divided by their count.
    /// With a width of 120 and 4 tabs, each tab takes 30 and the bar is 24 wide.
    /// </summary>
    public void Initialize(float width, float height, PauseMenuMode page)
    {
        mode = page;
        selectorSpaceWidth = width / page.categories.Count;
        var bar = MenuStage.Picture(transform, "Selector", null, 0, height - BarHeight - 2);
        bar.color = Theme.Red;
        bar.rectTransform.SetSize(selectorSpaceWidth - 2 * Inset, BarHeight);
        selector = bar.rectTransform;
        selector.anchoredX = Inset;
    }

    /// <summary>Adds the icon of a tab, which can be clicked.</summary>
    public Image AddIcon(string name, int index, Sprite? icon, Action onClick)
    {
        var place = Image.Make(transform, name + " Icon");
        place.color = Color.clear;
        place.rectTransform.Put(TextAnchor.UpperLeft, index * selectorSpaceWidth, 0, selectorSpaceWidth, PauseMenuMode.ContentHeight);
        place.gameObject.AddComponent<Button>(b =>
        {
            b.targetGraphic = place;
            b.canBeSelected = false;
            b.onClick = onClick;
        });
        var size = icon?.width ?? PauseMenuMode.CategoryIconSize;
        return MenuStage.Picture(place.transform, "Picture", icon, MathF.Floor((selectorSpaceWidth - size) / 2), 5);
    }

    public void UpdateSelector()
    {
        Tweens.Kill(selector);
        // With tabs 30 wide, index 2 puts the bar at 2 * 30 + 3 = 63.
        selector.TweenAnchoredX(
            selectorSpaceWidth * mode.currentCategoryIndex + Inset,
            SlideSeconds,
            new() { ease = Ease.OutExpo, unscaled = true }
        );
    }
}
