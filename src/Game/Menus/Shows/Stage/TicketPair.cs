/*
 * Lets players choose between a game for one and a game for two. The constructor builds the
 * tickets, the people and the plate, and Choose then brings all of them in line with isForTwo, so
 * the choice should change only through it.
 */
namespace Zomvara;

/// <summary>Two tickets: one admits one player, the other two. Under each stands whoever it admits.</summary>
public sealed class TicketPair
{
    private const float Top = 32;
    private static readonly float[] lefts = [70, 186];

    private readonly Image[] pictures = new Image[2];
    /// <summary>
    /// The flag tells which ticket admits the person, and Choose compares it with the choice.
    /// </summary>
    private readonly (WardPerson Person, bool IsForTwo)[] people;
    private readonly StagePlate plate;

    public TicketPair(ShowPage page)
    {
        for (var i = 0; i < pictures.Length; i++)
        {
            pictures[i] = MenuStage.Picture(
                page.words,
                i == 0 ? "OnePlayerButton" : "TwoPlayersButton",
                Picture(i, on: false),
                lefts[i],
                Top
            );
            MenuWords.Set(MenuWords.Make(pictures[i].transform, "Admit", 12, 20, 46, Theme.Paper), ZVString.Get("expo.admit"));
            MenuWords.Set(MenuWords.Make(pictures[i].transform, "Number", 68, 16, 24, Theme.Paper, height: 26), $"{i + 1}", scale: 2);
        }
        people =
        [
            (ShowStage.AddPerson(page, "Admitted1", Character.Samurai, 118), false),
            (ShowStage.AddPerson(page, "Admitted2", Character.Farmer, 220), true),
            (ShowStage.AddPerson(page, "Admitted3", Character.Girl, 262), true),
        ];
        plate = StagePlate.Make(page.words, "Players");
        // Comes last, because Choose needs the pictures, the people and the plate. It lights the
        // ticket for one player.
        Choose(false);
    }

    public bool isForTwo { get; private set; }

    public void Choose(bool two)
    {
        isForTwo = two;
        for (var i = 0; i < pictures.Length; i++)
            pictures[i].sprite = Picture(i, on: i == (two ? 1 : 0));
        // With two = false the first person is lit and the other two stand in the dark; with true
        // it is the reverse.
        foreach (var (person, isForTwoPlayers) in people)
            LevelRow.Paint(person, isForTwoPlayers == two);
        plate.Show(ZVString.Get(two ? "expo.twoPlayers" : "expo.onePlayer"));
    }

    /// <summary>
    /// Index 1 that is on gives "Menus/demo/players2_on/0": files count from 1, the array from 0.
    /// </summary>
    private static Sprite Picture(int index, bool on) => Resources.LoadSprite($"Menus/demo/players{index + 1}_{(on ? "on" : "off")}/0");
}
