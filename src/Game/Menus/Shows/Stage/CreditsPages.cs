/*
 * Shows one tall text through a clipped window and turns pages by shifting the text. Rewind sets
 * the first position, which Make doesn't do, and ShowNext then advances until it returns false.
 */
namespace Zomvara;

/// <summary>The credits as a programme that visitors leaf through.</summary>
public sealed class CreditsPages : ZVBase
{
    private const float PageHeight = 130;
    private const float Width = 200;

    /// <summary>The empty lines before the first heading.</summary>
    private const float Lead = 26;

    private Credits credits = null!;
    private int page;

    public static CreditsPages Make(Transform parent) =>
        GameObject.Assemble(() =>
        {
            var sheet = MenuStage.Block(parent, "Programme", Theme.Ink, (MenuStage.Width - Width) / 2, 32, Width, PageHeight);
            sheet.gameObject.AddComponent<ClipRect>();
            return sheet.gameObject.AddComponent<CreditsPages>(pages => pages.credits = Credits.Make(sheet.transform, Width - 20));
        });

    public void Rewind() => Show(0);

    /// <summary>False after the last page.</summary>
    public bool ShowNext()
    {
        // Tests whether the next page would begin below the text's end. With a height of 400 the
        // next pages begin at 156, 286 and 416, so the third call returns false and three pages
        // are seen.
        if (Lead + (page + 1) * PageHeight >= credits.text.preferredHeight)
            return false;
        Show(page + 1);
        return true;
    }

    private void Show(int number)
    {
        page = number;
        credits.rect.anchoredY = Lead + page * PageHeight;
    }
}
