using ZVLevelEditor;

namespace Zomvara;

/// <summary>Says which decoration is beside a line.</summary>
public sealed class SpriteHeader : LineHeader
{
    public static SpriteHeader Make(Transform parent, int index) => Make<SpriteHeader>(parent, index);

    /// <summary>Shows a decoration in the inspector.</summary>
    public static void ShowPanel(string? spriteId) => InspectorPanel_MakeSprite.ShowSprite(spriteId);

    public override void Select()
    {
        if (model.sprites.currentPageSpritesData.ElementAtOrDefault(index) is { } sprite)
            ShowPanel(sprite.spriteId);
    }

    /// <param name="sprite">The decoration, or null if the line has none.</param>
    /// <param name="isNext">A click adds a decoration here.</param>
    public void UpdateUI(LevelEvent_MakeSprite? sprite, bool isNext)
    {
        Place();
        Show(sprite is not null, isNext);
        if (sprite is null)
            return;
        ShowState(model.sprites.lastUsedSprite == sprite.spriteId, !sprite.visible);
        ShowNumber(model.document.spritesData.IndexOf(sprite) + 1, EditorLook.ShadeOf(Tab.Sprites), Theme.Paper);
        var name = sprite.character == Character.Custom ? sprite.filename : null;
        var data = sprite.preview ? FindCharacter(sprite.character, name) : null;
        ShowFace(data, CharacterNames.ShortOf(sprite.character, name));
    }

    protected override void Add() => model.sprites.AddNewSprite(new LevelEvent_MakeSprite { rooms = [model.place.PageOf(Tab.Sprites)] });
}
