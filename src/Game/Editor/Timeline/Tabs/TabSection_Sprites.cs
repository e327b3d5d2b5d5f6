/*
 * Keeps a growing list of headers in step with the sprites of the current page, matched by index.
 * Headers are reused and never removed, so a shorter page leaves some without a sprite.
 */
using ZVLevelEditor;

namespace Zomvara;

/// <summary>Shows the decorations of one room. Each is a line of the timeline.</summary>
public sealed class TabSection_Sprites : TabSection
{
    public readonly List<SpriteHeader> spriteHeaders = [];

    public override Tab tab => Tab.Sprites;

    protected override EditorChange shownChanges => EditorChange.Sprites | EditorChange.Place;

    public override void UpdateUI()
    {
        ShowPageButton();
        var sprites = model.sprites.currentPageSpritesData;
        // One header more than there are sprites: with 3 sprites there are at least 4, and the one
        // at index 3 gets null and true.
        while (spriteHeaders.Count <= sprites.Count)
            spriteHeaders.Add(SpriteHeader.Make(lines, spriteHeaders.Count));
        for (var i = 0; i < spriteHeaders.Count; i++)
            spriteHeaders[i].UpdateUI(sprites.ElementAtOrDefault(i), i == sprites.Count);
    }

    protected override void SelectFirst()
    {
        // The list can hold a header even when the page has no sprites, so the sprites are counted
        // instead.
        if (model.sprites.currentPageSpritesData.Count > 0)
            spriteHeaders[0].Select();
    }

    protected override void BuildPanel()
    {
        Heading(tabPanel, "editor.room");
        MakePageButtons();
        MakeLineTools(
            (direction, goAllTheWay) => model.sprites.MoveSprite(direction, goAllTheWay),
            () => model.sprites.DeleteSpriteClick()
        );
    }
}
