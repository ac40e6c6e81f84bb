using System.Reflection;

namespace Game.Screens.Measurements;

/// <summary>Lets the makers know how soon a screen appears and how fluently the game runs after that.</summary>
/// <param name="source">What reports call the screen.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MeasuredAttribute(string source) : Attribute
{
    /// <summary>What reports call the screen; none if nobody measures it.</summary>
    internal static string? Find(Type screen) => screen.GetCustomAttribute<MeasuredAttribute>()?.Source;

    public string Source => source;
}
