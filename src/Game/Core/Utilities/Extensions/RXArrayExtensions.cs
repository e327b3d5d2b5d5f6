namespace Zomvara;

public static class RXArrayExtensions
{
    public static void Log<T>(this T[] array, string name = "") => Engine.Log.Info(RXListExtensions.Text(array, name));

    /// <summary>Removes the item from the first <paramref name="count"/> items. The slot that becomes free keeps its old value.</summary>
    public static void RemoveItem<T>(this T[] array, T item, ref int count)
        where T : class
    {
        for (var i = 0; i < count; i++)
        {
            if (!ReferenceEquals(array[i], item))
                continue;
            Array.Copy(array, i + 1, array, i, count - i - 1);
            count--;
            return;
        }
    }
}
