using System.Reflection;

namespace Game.Platform.Reporting;

/// <summary>
/// Marks a record whose properties are shared parameters of several analytics events. An event with the record as a property contains its parameters.
/// </summary>
/// <remarks>
/// A key is the property's name with a lower-case first letter. Parameters without a value (null) are omitted. A dictionary results in a
/// parameter for each entry, whose key is appended to the property's.
/// </remarks>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public class AnalyticsParametersAttribute : Attribute
{
    /// <summary>Whether keys are the unchanged names of the properties.</summary>
    public bool HasCapitalKeys { get; init; }
}

/// <summary>Marks a record that <see cref="GameAnalytics.Send"/> accepts as an event. Its properties are the parameters, in their order.</summary>
public sealed class AnalyticsEventAttribute(string name) : AnalyticsParametersAttribute
{
    public string Name => name;

    /// <summary>Whether to send the event at once and unchanged, regardless of the server's settings and of a running match.</summary>
    public bool IsTechnical { get; init; }

    /// <summary>The names of all events in the assemblies.</summary>
    public static string[] FindNames(IEnumerable<Assembly> assemblies) =>
        [.. assemblies.SelectMany(AttributeTable.Find<AnalyticsEventAttribute>).Select(static found => found.Argument).Distinct()];

    /// <summary>The keys of all parameters that an event can have. A key that ends with "*" stands for all that begin with it.</summary>
    public static string[] FindParameters(IEnumerable<Assembly> assemblies, string name) =>
    [
        .. from assembly in assemblies
           from found in AttributeTable.Find<AnalyticsEventAttribute>(assembly)
           where found.Argument == name
           from key in new AnalyticsShape(assembly.ManifestModule.ResolveType(found.Type)).Keys.Concat(GameAnalytics.CommonKeys)
           select key,
    ];
}

/// <summary>Sets the key of a parameter, where it differs from the property's name.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AnalyticsKeyAttribute(string key) : Attribute
{
    public string Key => key;
}
