using System.Numerics;

namespace Zomvara;

// Interface elements, texts on them, keys and pictures.
public static partial class ZVUtils
{
    /// <summary>Height of a line in units for any font but the game's pixel letters.</summary>
    private const float OtherLineHeight = 11.5f;

    public static void SetNormalColor(this Selectable button, Color color) => button.colors = button.colors with { normal = color };

    public static void AnchorPosX(this RectTransform rect, float x) => rect.anchoredX = x;

    public static void AnchorPosY(this RectTransform rect, float y) => rect.anchoredY = y;

    public static void SizeDeltaX(this RectTransform rect, float x) => rect.sizeDelta = rect.sizeDelta with { X = x };

    public static void SizeDeltaY(this RectTransform rect, float y) => rect.sizeDelta = rect.sizeDelta with { Y = y };

    public static void SetZVString(this Text text, string key, float scale = 0)
    {
        text.text = ZVString.Get(key);
        ZVStringToUIText.Apply(text, changeFontForLanguage: true, isStatusText: false, scale);
    }

    public static void SetZVString(this TextMesh text, string key, float scale = 0)
    {
        text.text = ZVString.Get(key);
        ZVStringToUIText.Apply(text, changeFontForLanguage: true, scale);
    }

    /// <summary>The height in units that the text's lines need.</summary>
    public static float GetTextHeight(this Text text, Font pixelFont) =>
        (text.font == pixelFont ? pixelFont.lineHeight + MathF.Round((text.lineSpacing - 1) * 10) : OtherLineHeight) * text.lineCount;

    public static bool IsPressed(this Key key) => Input.GetKey(key);

    public static bool WentDown(this Key key) => Input.GetKeyDown(key);

    public static bool WentUp(this Key key) => Input.GetKeyUp(key);

    public static Tween DOScaleXY(this SpriteRenderer sprite, float end, float duration) =>
        sprite.transform.TweenScale(new Vector3(end, end, sprite.transform.localScale.Z), duration);

    /// <summary>Shows a sprite at this opacity and fades it out.</summary>
    public static Tween FlashPartial(this SpriteRenderer sprite, float alpha)
    {
        Tweens.Kill(sprite);
        sprite.color = sprite.color.WithAlpha(alpha);
        return Tween.To(() => sprite.color.a, a => sprite.color = sprite.color.WithAlpha(a), 0, 0.5f, new() { target = sprite });
    }

    public static void ShowDebugLabel(string text) => DebugLabels.Show(text);

    /// <summary>Reads the width and height of an image from the file's header.</summary>
    public static (int width, int height) GetImageDimensions(string filePath)
    {
        var picture = PictureFile.Find(filePath) ?? throw new InvalidDataException($"{filePath} is no picture");
        return (picture.width, picture.height);
    }

    public static void SaveRenderTextureToFile(RenderTexture texture, string filePath) => GraphicsDevice.SavePng(texture, filePath);
}
