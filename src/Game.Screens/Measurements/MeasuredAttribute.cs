using System.Reflection;

namespace Game.Screens.Measurements;

/// <summary>Reports to analytics how fast a screen opens, and its frame rate.</summary>
/// <param name="source">The name of the screen in the report of its frame rate; none for no report.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MeasuredAttribute(string? source = null) : Attribute
{
    public string? Source => source;

    /// <summary>The segment of the profiler's report that belongs to the screen.</summary>
    public string? Segment { get; init; }

    internal static MeasuredAttribute? Find(Type screen) => screen.GetCustomAttribute<MeasuredAttribute>();
}
