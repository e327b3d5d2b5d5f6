using System.Numerics;

namespace Zomvara;

/// <summary>The Rizodovozes are a bar apart and like it. On the pond dance the two of them, young, while leaves fall for the years.</summary>
public sealed class Level_Garden(ZVLevelData data) : LevelBase(data)
{
    private const float MoveSeconds = 1.137f;

    private readonly List<ParticleSystem> leaves = [];
    private scrChar? couple;

    public override IEnumerator<Wait> LoadBigAssets()
    {
        game.rooms[2].SetRowContainerY(-30);
        yield break;
    }

    public override void preactions()
    {
        // A bar of the waltz is one step of the dance.
        conductor.visualBeatLengthMultiplier = 3;
        if (conductor.barNumber == 1)
            MakeCouple();
    }

    /// <summary>The two get the colours of the first row.</summary>
    [LevelCall]
    public void ShowCouple()
    {
        if (couple is null)
            return;
        couple.gameObject.SetActive(true);
        couple.PlayExpression("dancing");
        couple.shaderDataSource = couple;
        couple.shaderData = game.rows[0].ent!.shaderData;
        couple.UpdateShaderDataSource();
    }

    [LevelCall]
    public void HideCouple() => couple?.gameObject.SetActive(false);

    [LevelCall]
    public void MoveCouple(int x) => couple?.transform.TweenLocalX(x, MoveSeconds, new() { ease = Ease.InOutQuad });

    [LevelCall]
    public void ShowLeaves()
    {
        if (leaves.Count > 0)
            return;
        foreach (var preset in (ReadOnlySpan<string>)["leaves1", "leaves2", "leaves3"])
            leaves.Add(Vfx.ShowParticlePreset(preset, -1, 0));
    }

    private void MakeCouple()
    {
        couple?.gameObject.Destroy();
        couple = scrChar.Create(Character.DancingCouple, "dancing");
        couple.name = "CoupleDummy";
        couple.transform.SetParent(game.rooms[0].rowContainer);
        couple.transform.localPosition = new Vector3(83, 80, 0);
        couple.gameObject.SetActive(false);
    }
}
