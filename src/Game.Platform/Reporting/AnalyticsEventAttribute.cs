using System.Reflection;

namespace Game.Platform.Reporting;

/// <summary>Marks a record whose properties are parameters that several analytics events share; an event that has it as a property carries them in its place.</summary>
/// <remarks>
/// A key is the property's name with a small first letter. Without a value (null) a parameter is left out. A dictionary
/// gives a parameter for each entry, whose key continues the property's.
/// </remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public class AnalyticsParametersAttribute : Attribute
{
    /// <summary>Keys are the properties' names as they are.</summary>
    public bool HasCapitalKeys { get; init; }
}

/// <summary>Marks a record that <see cref="GameAnalytics.Send"/> takes as an event of this name, with its properties as parameters in their order.</summary>
public sealed class AnalyticsEventAttribute(string name) : AnalyticsParametersAttribute
{
    public string Name => name;

    /// <summary>Goes out at once and as it is, whatever the account's server or a running match say.</summary>
    public bool IsTechnical { get; init; }

    /// <summary>The names of all events that assemblies know.</summary>
    public static string[] FindNames(IEnumerable<Assembly> assemblies) =>
        [.. assemblies.SelectMany(static assembly => assembly.GetTypes()).Select(static type => type.GetCustomAttribute<AnalyticsEventAttribute>()?.Name).OfType<string>().Distinct()];
}

/// <summary>Gives a parameter a key that does not follow from the property's name.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AnalyticsKeyAttribute(string key) : Attribute
{
    public string Key => key;
}
