using System.Text.Json;

namespace Orvane.Engine;

/// <summary>
/// A value that templates write in a form of its own. Where a component's property has such a type, or a list of it,
/// the template's piece of JSON is handed over here.
/// </summary>
public interface IWritten<TSelf> where TSelf : IWritten<TSelf>
{
    /// <exception cref="FormatException">It is written wrongly. Whoever reads the template adds file, object and property.</exception>
    static abstract TSelf Read(JsonElement json);
}
