namespace Zomvara.Content;

/// <summary>Small animals and lost things for the floor of any place. Their anchor is where they stand.</summary>
public static class Life
{
    // The thread lies flat on the floor, so it is drawn without a contour.
    private const string Flat = "thread";

    public static void Write(StepOutput output, Stock stock)
    {
        var sheet = new SheetPacker();
        foreach (var (name, grid) in stock.Grids.Kind("life").Concat(stock.Grids.Kind("props")))
        {
            var (x, y) = grid.Anchor("foot");
            var thing = new Canvas(grid.Width + 2, grid.Height + 2);
            grid.Print(thing, 1, 1, new Inks(stock.Palette));
            if (name != Flat)
                thing.Outline(stock.Palette["ink"]);
            sheet.Add(new SheetFrame(name, 0, 0, 0, 0, x + 1, y + 1), thing.Print(stock.Palette));
        }
        sheet.Write(output, "Places/Life");
    }
}
