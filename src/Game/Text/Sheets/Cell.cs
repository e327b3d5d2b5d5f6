using System.Globalization;

namespace Tabulo;

/// <summary>The address of a worksheet's cell: column and row, both counted from 1, or a name such as "B7".</summary>
public sealed class Cell
{
    private int colNumber = 1;
    private int rowNumber = 1;
    private string name = "A1";

    public Cell() { }

    public Cell(string key) => this.key = key;

    public Cell(int row, int col)
    {
        rowNumber = row;
        colNumber = col;
        name = NameOf(row, col);
    }

    public int col
    {
        get => colNumber;
        set => name = NameOf(rowNumber, colNumber = value);
    }

    public int row
    {
        get => rowNumber;
        set => name = NameOf(rowNumber = value, colNumber);
    }

    /// <summary>The name. Letters set the column and digits the row; a missing part doesn't change.</summary>
    public string key
    {
        get => name;
        set
        {
            name = value;
            var column = value.Where(char.IsAsciiLetter).Aggregate(0, (sum, c) => sum * 26 + char.ToUpperInvariant(c) - 'A' + 1);
            if (column > 0)
                colNumber = column;
            if (int.TryParse(string.Concat(value.Where(char.IsAsciiDigit)), CultureInfo.InvariantCulture, out var number))
                rowNumber = number;
        }
    }

    /// <summary>The column is one character, so columns after the 26th have no valid name.</summary>
    private static string NameOf(int row, int col) => (char)(64 + col) + row.ToString(CultureInfo.InvariantCulture);
}
