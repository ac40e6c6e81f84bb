using System.Reflection;

namespace Game.Screens.Measurements;

/// <summary>Lets the makers know how soon a screen appears, and how fluently the game runs on it.</summary>
/// <param name="source">What reports of its first half minute call the screen; none if there shall be none.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MeasuredAttribute(string? source = null) : Attribute
{
    public string? Source => source;

    /// <summary>The part of the profiler's report that is about the screen.</summary>
    public string? Segment { get; init; }

    internal static MeasuredAttribute? Find(Type screen) => screen.GetCustomAttribute<MeasuredAttribute>();
}
