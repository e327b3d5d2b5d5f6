using System.Numerics;
using Zomvara;

namespace ZVLevelEditor;

public sealed partial class LevelEvent_MakeSprite
{
    /// <summary>Describes a picture that is shown whole.</summary>
    private const string PictureDescription = "DefaultSprite";

    public bool failedLoadingCustomCharacter;
    private CustomAnimation? customAnimation;

    public override IEnumerator<Wait> Prepare()
    {
        UpdateCustomCharacter();
        CreateSprite();
        PlayExpression(GC.NeutralExpression, 1);
        return base.Prepare();
    }

    public override void Run()
    {
        if (string.IsNullOrEmpty(filename) || failedLoadingCustomCharacter)
            return;
        // Another decoration may show the same picture in its own way: the last one wins.
        if (customAnimation?.data.mainTexture is { } sheet)
            sheet.filter =
                filter == Zomvara.TextureFilter.Bilinear ? Zomvara.Engine.TextureFilter.Bilinear : Zomvara.Engine.TextureFilter.Point;
    }

    /// <summary>Loads the picture or the character that the decoration names.</summary>
    public void UpdateCustomCharacter()
    {
        if (string.IsNullOrEmpty(filename))
            return;
        failedLoadingCustomCharacter = !(
            LevelFiles.IsImageFile(filename) && LoadPicture()
            || LevelEvent_MakeRow.UpdateCustomCharacter(Path.GetFileNameWithoutExtension(filename))
        );
    }

    public void CreateSprite()
    {
        var level = game.currentLevel;
        if (failedLoadingCustomCharacter || FindData(level) is not { } data)
            return;
        if (level.sprites.ContainsKey(spriteId!))
        {
            Log.Warning($"Two decorations have the id {spriteId}: the second is left out.");
            return;
        }
        var sprite = gc.customSprite.Make<CustomSprite>(
            game.rooms[Math.Clamp(room, 0, game.rooms.Length - 1)].spriteContainer,
            $"Sprite {spriteId}"
        );
        customAnimation = sprite.customAnimation;
        customAnimation.data = data;
        level.sprites[spriteId!] = sprite;
        sprite.transform.localPosition = new Vector3(scrVfxControl.CanvasWidth / 2f, scrVfxControl.CanvasHeight / 2f, 0);
        sprite.renderer.sortingOrder = -depth;
        sprite.gameObject.SetActive(visible);
    }

    public void PlayExpression(string expression, float speed)
    {
        if (customAnimation?.data.clips.TryGetValue(expression, out var clip) == true)
            customAnimation.PlayFromClip(clip, speed);
    }

    private CustomAnimationData? FindData(LevelBase level) =>
        character != Character.Custom
            ? scrChar.baseCharacterAnimations.GetValueOrDefault(character)
            : level.customCharacterData.GetValueOrDefault(filename!)
                ?? level.customCharacterData.GetValueOrDefault(Path.GetFileNameWithoutExtension(filename!));

    private bool LoadPicture()
    {
        if (ZVEditorUtils.LoadLevelTexture(scnGame.levelToLoadSource, filename) is not { } picture)
            return false;
        var errors = LevelBase.LoadCustomCharacter(
            game.currentLevel.customCharacterData,
            filename!,
            Resources.LoadText(PictureDescription) ?? "",
            picture,
            null,
            null,
            null
        );
        if (errors.Count > 0)
            Log.Error("Failed loading image? :(");
        return errors.Count == 0;
    }
}
