using System.Numerics;

namespace Zomvara;

/// <summary>Zadi's phone from near by. It shows the weather, and another room as a live stream.</summary>
public sealed class ZVHoodiePhone : ZVBase
{
    private const float fingerToReflectionDistance = 6;

    /// <summary>The middle of the drawn phone, in pixels from the upper left corner of the picture that its parts were drawn for.</summary>
    private static readonly Vector2 middle = new(176, 151);

    public SheetSprite weatherSprite = null!;
    public Sprite weatherSun = null!;
    public Sprite weatherStorm = null!;

    /// <summary>The room that the stream shows.</summary>
    public int streamRoomTarget;
    public Transform streamPivot = null!;
    public MeshRenderer streamImage = null!;
    public SheetSprite streamUIImage = null!;
    public Transform handPivot = null!;
    public Transform handFinger = null!;

    /// <summary>Hangs on the finger, but stays where it is on the glass.</summary>
    public Transform handReflection = null!;

    private Tween? streamUITween;
    private Tween? handTween;
    private Tween? fingerTween;
    private Tween? reflectionTween;

    public void SetWeather(bool sunny) => weatherSprite.sprite = sunny ? weatherSun : weatherStorm;

    public void ToggleStream(bool show) => streamPivot.gameObject.SetActive(show);

    /// <summary>Shows or hides what lies over the stream.</summary>
    public void ToggleStreamUI(bool show, float dur) => Tween.Replace(ref streamUITween, streamUIImage.TweenAlpha(show ? 1 : 0, dur));

    public void MoveHand(Vector2 pos, float dur, Ease ease) =>
        Tween.Replace(ref handTween, handPivot.TweenLocalMove(new Vector3(pos, 0), dur, new() { ease = ease }));

    /// <summary>The finger meets its reflection on the glass, or leaves it.</summary>
    public void ToggleHandPress(bool pressing, float dur, Ease ease)
    {
        var way = pressing ? fingerToReflectionDistance : 0;
        Tween.Replace(ref fingerTween, handFinger.TweenLocalX(-way, dur, new() { ease = ease }));
        Tween.Replace(ref reflectionTween, handReflection.TweenLocalX(way, dur, new() { ease = ease }));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        var room = game?.rooms.ElementAtOrDefault(streamRoomTarget);
        var picture = room is { camera.enabled: true } ? room.renderTexture : null;
        if (picture is not null)
        {
            picture.filter = Engine.TextureFilter.Point;
            room!.quad.isShownElsewhere = true;
        }
        streamImage.texture = picture;
        streamImage.material!.SetColor("_TintColor", picture is null ? Color.black : Color.white);
    }

    internal static void Register() =>
        Templates.Register(
            LevelBase.LevelAssetName<ZVHoodiePhone>(),
            static root =>
            {
                root.transform.localPosition = new Vector3(scrVfxControl.ZVWidth / 2, scrVfxControl.ZVHeight / 2, 0);
                root.AddComponent<ZVHoodiePhone>(static phone => phone.Assemble());
            }
        );

    private void Assemble()
    {
        // The corner and the size of the stream, from the middle of the phone
        var streamCorner = new Vector2(112 - middle.X, middle.Y - 92);
        var streamSize = new Vector2(128, 72);
        var order = 0;
        Layer("Body", transform);
        weatherSprite = Layer("Sun", transform);
        weatherSun = weatherSprite.sprite!;
        weatherStorm = Resources.LoadSprite(PlaceBuilder.Folder + "HoodiePhone_Storm");

        streamPivot = new GameObject("Stream", transform).transform;
        Layer("Stream", streamPivot);
        streamImage = new GameObject("Image", streamPivot)
        {
            transform =
            {
                localPosition = new Vector3(streamCorner + new Vector2(streamSize.X, -streamSize.Y) / 2, 0),
                localScale = new Vector3(streamSize, 1),
            },
        }.AddComponent<MeshRenderer>(m =>
        {
            m.mesh = Mesh.square;
            m.material = new Material("Picture");
            m.sortingLayer = SortingLayer.Foreground;
            m.sortingOrder = order++;
        });
        streamUIImage = Layer("StreamOverlay", streamPivot);

        handPivot = new GameObject("Hand", transform).transform;
        // The finger presses by going left in its own space, which is up on the picture.
        var press = new GameObject("Press", handPivot) { transform = { angle = -90 } }.transform;
        handFinger = new GameObject("Finger", press).transform;
        handReflection = new GameObject("Reflection", handFinger).transform;
        Layer("Reflection", handReflection).transform.parent!.angle = 90;
        Layer("Finger", handFinger).transform.parent!.angle = 90;
        Layer("Hand", handPivot);

        SheetSprite Layer(string sheet, Transform parent)
        {
            // Layers know their places in the picture, so all of them stand in its corner.
            var corner = new Vector3(-middle.X, middle.Y, 0);
            var holder = new GameObject(sheet, parent);
            var layer = new GameObject(sheet, holder.transform) { transform = { localPosition = corner } }.AddComponent<SheetSprite>();
            layer.sprite = Resources.LoadSprite(PlaceBuilder.Folder + "HoodiePhone_" + sheet);
            layer.sortingLayer = SortingLayer.Foreground;
            layer.sortingOrder = order++;
            return layer;
        }
    }
}
