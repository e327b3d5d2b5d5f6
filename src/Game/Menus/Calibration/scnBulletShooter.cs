/*
 * Registers a scene that turns key presses, and clicks on three on-screen buttons, into the same
 * three calls on a BulletShooter: left, right and OK. Register stores a factory; when that runs,
 * the shooter gets its timer text, its heart and the template for its bullets from Equip, and from
 * then on OnFrame passes the input on to it.
 */
using System.Numerics;

namespace Zomvara;

/// <summary>Developers compare with bullets how late the picture is. No menu leads here: "--scene scnBulletShooter" does.</summary>
public sealed class scnBulletShooter : scnBase
{
    private const string Pictures = "calibration/";
    private const float ButtonsY = 172;
    private static readonly Vector3 heartPlace = new(250, 110, 0);

    private BulletShooter shooter = null!;

    internal static void Register() =>
        Scenes.Register(
            nameof(scnBulletShooter),
            static () =>
            {
                var scene = MenuStage.Make<scnBulletShooter>(nameof(scnBulletShooter), Color.black);
                MenuStage.Layer(new GameObject("World").transform, Pictures + "desktop", 0, MenuStage.Height, 0);
                scene.shooter = new GameObject("Shooter").AddComponent<BulletShooter>(scene.Equip);
            }
        );

    protected override void OnFrame()
    {
        base.OnFrame();
        // One action a frame at most. Left and right are asked before the general press, so a key
        // that counts as both moves and doesn't confirm.
        if (ZVInput.cancelPress)
            GoToMainMenu();
        else if (ZVInput.leftPress)
            shooter.LeftAction();
        else if (ZVInput.rightPress)
            shooter.RightAction();
        else if (ZVInput.anyPlayerPress)
            shooter.OkAction();
    }

    private void Equip(BulletShooter made)
    {
        var canvas = MenuStage.MakeCanvas(this).transform;
        made.timer = MenuWords.Make(canvas, "Timer", 20, 16, 120, Theme.Yellow, TextAnchor.MiddleLeft);
        made.heart = new GameObject("Heart") { transform = { localPosition = heartPlace } }.AddComponent<SheetSprite>();
        made.heart.sprite = FromMiddle(Resources.LoadSprite("Menus/logo/splash/0"));
        made.bulletPrefab = new Template("Bullet", MakeBullet);
        // The buttons call made, because the field shooter is assigned only after AddComponent,
        // which takes this method, has returned.
        AddButton("◀", 130, made.LeftAction);
        AddButton("OK", 176, made.OkAction);
        AddButton("▶", 222, made.RightAction);

        // x is the middle of a button 40 wide: 130 puts its left edge at 110.
        void AddButton(string sign, float x, Action action) =>
            UI.Button(canvas, sign, action).rectTransform.Put(TextAnchor.UpperLeft, x - 20, -ButtonsY, 40, UI.ButtonHeight);
    }

    private static void MakeBullet(GameObject bullet)
    {
        bullet.AddComponent<SpriteRenderer>(r =>
        {
            r.sprite = FromMiddle(Resources.LoadSprite($"Menus/{Pictures}square_on/0"));
            r.sortingOrder = 1;
        });
        bullet.AddComponent<Bullet>();
    }

    /// <summary>The drawn part of a picture, which lies around its place.</summary>
    private static Sprite FromMiddle(Sprite picture)
    {
        // With a width of 32, 4 clear on the left and 6 on the right, 22 remain and the anchor
        // lies at 11.
        var (left, top, right, bottom) = picture.clear;
        var (width, height) = (picture.width - left - right, picture.height - top - bottom);
        return new Sprite
        {
            texture = picture.texture,
            x = picture.x + left,
            y = picture.y + top,
            width = width,
            height = height,
            anchor = new Vector2(width, height) / 2,
        };
    }
}
