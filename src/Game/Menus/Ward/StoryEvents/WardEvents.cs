namespace Zomvara;

/// <summary>Things that happen in the wards now and then, and that nobody explains.</summary>
public sealed class WardEvents(scnLevelSelect scene) : ZVClass
{
    private const int EastWing = 2;
    private const float ManX = 246;
    private const float ManTop = 20;
    private const int MaxRoll = 5;
    private const int ShadowRoll = 4;
    private const float ShadowTop = 26;
    private const float ShadowSpeed = 52;

    /// <summary>Visitors can be selected when they are so far inside the picture.</summary>
    private const float SeenFrom = 20;

    /// <summary>
    /// What rolls, walks or flies through a ward: behind which door, from where, how fast, and how likely. Those with a name can be selected
    /// meanwhile, and have a knot of that name.
    /// </summary>
    private static readonly (string Door, string Sheet, string? Name, float Y, float Speed, float Chance, int Rests)[] eggs =
    [
        ("ExitTrain", "egg_wheelchair", "LostCat", 102, -60, 0.25f, 2),
        ("ExitSVTWard", "egg_hen", "Hen", 118, 34, 0.25f, 2),
        ("ExitRooftop", "egg_hen", "Hen", 118, 34, 0.5f, 1),
        ("ExitRecordsRoom", "egg_plane", null, 34, 90, 0.25f, 2),
        ("ExitZivuZoroRoom", "egg_balloon", "Balloon", 70, 20, 0.5f, 1),
    ];

    private readonly int[] rests = new int[eggs.Length];
    private bool isShadowOut;
    private SpriteRenderer? windowMan;
    private Sequence? windowManSequence;

    /// <summary>The player has come into a ward: something may pass.</summary>
    public void Roll(string ward)
    {
        for (var i = 0; i < eggs.Length; i++)
        {
            var egg = eggs[i];
            if (egg.Door != ward)
                continue;
            if (rests[i] > 0)
            {
                rests[i]--;
                continue;
            }
            rests[i] = egg.Rests;
            if (RXRandom.Range(0f, 1f) > egg.Chance)
                continue;
            var view = scene.ViewOf(scene.currentWardIndex);
            Tween.Call(
                RXRandom.Range(1f, 4f),
                () =>
                {
                    var cameraX = scene.cameraObject.transform.x;
                    var visitor = egg.Name is null ? null : AddVisitor(egg.Name, view.plan.Number);
                    scene.StartRoutine(Pass(view, cameraX, egg.Sheet, egg.Y, egg.Speed, WardLook.Patients + 20, visitor: visitor));
                },
                new() { unscaled = true, target = scene }
            );
        }
    }

    /// <summary>In Halloween week somebody looks through the blinds of the east wing, one time in five.</summary>
    public void TriggerSVTWindowMan()
    {
        if (!scene.halloweenMode || scene.currentWardIndex != EastWing)
            return;
        windowMan ??= WardLook.Layer(scene.ViewOf(EastWing).transform, "windowMan", ManX, WardLook.Top - ManTop, WardLook.Window);
        var frames = WardLook.Frames("windowMan");
        windowManSequence?.Kill();
        windowMan.sprite = frames[0];
        if (RXRandom.Range(0, MaxRoll) != MaxRoll - 1)
            return;
        windowManSequence = Sequence.Play(s =>
        {
            s.Interval(RXRandom.Range(5f, 10f));
            foreach (var frame in (ReadOnlySpan<int>)[1, 2, 1, 0])
                s.Callback(() => windowMan.sprite = frames[frame]).Interval(frame == 2 ? 2 : 0.3f);
        });
    }

    /// <summary>In Halloween week a large shadow crosses the wall behind Vuzuz. Mostly it is the hen's, and sometimes that of the lost cat.</summary>
    public void CastShadow(SelectableEntity vuzuz)
    {
        if (!scene.halloweenMode || isShadowOut)
            return;
        isShadowOut = true;
        var isCat = RXRandom.Range(0, ShadowRoll) == ShadowRoll - 1;
        var sheet = isCat ? "shadow_cat" : "shadow_hen";
        var view = scene.ViewOf(vuzuz.group);
        // The camera may still be on its way to her.
        var cameraX = scnLevelSelect.CameraXFor(vuzuz);
        scene.StartRoutine(Pass(view, cameraX, sheet, ShadowTop, ShadowSpeed, WardLook.Pulse, () => isShadowOut = false));
    }

    /// <summary>Adds somebody who can be selected once they are in the picture.</summary>
    private SelectableObject AddVisitor(string name, int ward)
    {
        var visitor = new SelectableObject
        {
            id = name,
            action = SelectableObject.InkKey + name,
            group = ward,
        };
        scene.selectableEntities.Add(visitor);
        return visitor;
    }

    /// <param name="cameraX">The left edge of the picture, from beyond which something comes.</param>
    /// <param name="visitor">Follows the picture. While the player looks at it, it waits.</param>
    private IEnumerator<Wait> Pass(
        WardView ward,
        float cameraX,
        string sheet,
        float y,
        float speed,
        int order,
        Action? then = null,
        SelectableObject? visitor = null
    )
    {
        var frames = WardLook.Frames(sheet);
        var left = cameraX - ward.plan.X;
        var x = speed > 0 ? left - frames[0].width : left + MenuStage.Width;
        var egg = WardLook.Layer(ward.transform, sheet, x, WardLook.Top - y, order);
        var way = 0f;
        while (way < MenuStage.Width * 2 && egg.Exists())
        {
            egg.transform.x = MathF.Round(x + MathF.Sign(speed) * way);
            egg.sprite = frames[(int)(way / 6) % frames.Count];
            if (visitor is not null)
                Move(visitor, ward.plan, egg.transform.x + frames[0].width / 2);
            yield return Wait.Frame;
            if (visitor is null || visitor != scene.selectedEntity)
                way += MathF.Abs(speed) * Time.deltaTime;
        }
        visitor?.normalEnabled = visitor.hardEnabled = false;
        if (egg.Exists())
            egg.gameObject.Destroy();
        then?.Invoke();
    }

    private void Move(SelectableObject visitor, WardPlan ward, float x)
    {
        visitor.gamePosition = new(ward.X + x, WardLook.PatientFloor);
        visitor.cameraOffset = new(ward.CameraOffsetAt(x), 0);
        var seenAt = visitor.gamePosition.X - scene.cameraObject.transform.x;
        var isSeen = seenAt is > SeenFrom and < MenuStage.Width - SeenFrom;
        visitor.normalEnabled = visitor.hardEnabled = isSeen || visitor == scene.selectedEntity;
    }
}
