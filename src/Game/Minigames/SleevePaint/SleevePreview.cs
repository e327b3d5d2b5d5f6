namespace Zomvara;

/// <summary>An arm as the game draws it: the hand at the left, and the sleeve with its drawing.</summary>
public sealed class SleevePreview : ZVBase
{
    public const int Width = 296;
    public const int Height = 22;
    private const string Hands = "Hands/HandGrey_Hand_Indexed";

    public Image sleeve = null!;
    public Image hand = null!;

    public static SleevePreview Make(Transform parent, string name) =>
        GameObject.Assemble(() =>
        {
            var root = RectTransform.Make(name, parent).Put(TextAnchor.UpperLeft, 0, 0, Width, Height);
            var handPicture = Resources.LoadSprite(Hands, "rest");
            var sleevePicture = Resources.LoadSprite("Hands/Sleeve", "sleeve");
            var top = MathF.Min(-handPicture.anchor.Y, -sleevePicture.anchor.Y);
            return root.gameObject.AddComponent<SleevePreview>(p =>
            {
                p.hand = Place(handPicture, "Palette");
                p.sleeve = Place(sleevePicture, "Sleeve");
            });

            Image Place(Sprite sprite, string shader)
            {
                var image = MenuStage.Picture(root, shader, sprite, handPicture.anchor.X - sprite.anchor.X, -sprite.anchor.Y - top);
                // Each arm has its own drawing and colours.
                image.material = new Material(shader);
                return image;
            }
        });

    /// <summary>Turns the hand so that its palm can be seen. At rest it can't.</summary>
    public void ShowPalm(bool on)
    {
        hand.sprite = Resources.LoadSprite(Hands, on ? "catch" : "rest");
        hand.SetNativeSize();
    }

    public void SetTexture(Texture? drawing) => sleeve.material!.SetTexture("_Drawing", drawing ?? gc.emptyTexture);

    public void SetArmSkin(ArmSkin skin)
    {
        SetTexture(skin.drawing);
        SetColors(skin);
    }

    /// <summary>Takes the colours of an arm, and keeps the drawing.</summary>
    public void SetColors(ArmSkin skin)
    {
        sleeve.material!.SetColor("_TintColor", skin.sleeveColor);
        hand.material!.SetInt("_UsesPalette", 1);
        hand.material.SetTexture("_PaletteTex", HandPalette.Of(skin));
    }
}
