namespace Zomvara.Content;

/// <summary>Small living and lost things on the floors of all places, standing on their anchor.</summary>
public static class Life
{
    // A thread has no contour: it lies flat on the floor.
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
