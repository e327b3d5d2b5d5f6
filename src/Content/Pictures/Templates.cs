/*
 * Yields the steps for the players' templates: two JSON files are copied byte for byte, and a
 * strip of digits is drawn from the shared grids.
 */
namespace Zomvara.Content;

/// <summary>The templates that players copy for their own characters and pictures.</summary>
public static class Templates
{
    private const string Folder = "pictures/templates/";
    private const int DigitSize = 3;

    public static IEnumerable<Step> List(Stock stock)
    {
        yield return Copy("Template.json", "Characters/Template.json");
        yield return Copy("DefaultSprite.json", "DefaultSprite.json");
        yield return new Step(
            "Characters/SpritesheetNumbers",
            stock.Files,
            typeof(Templates),
            output =>
            {
                // Ten digits side by side make 30 x 3 pixels, and digit 7 starts at x = 21. The
                // grids must keep to DigitSize, as nothing is left between them.
                var digits = new Canvas(DigitSize * 10, DigitSize);
                for (var i = 0; i < 10; i++)
                    stock.Grids["numbers", $"{i}"].Print(digits, i * DigitSize, 0, new Inks(stock.Palette));
                output.Write("Characters/SpritesheetNumbers.png", digits.Print(stock.Palette).ToPng());
            }
        );

        // The target serves both as the step's name and as the output path.
        Step Copy(string from, string to) =>
            new(to, [Folder + from], typeof(Templates), output => output.Write(to, stock.Source.Bytes(Folder + from)));
    }
}
