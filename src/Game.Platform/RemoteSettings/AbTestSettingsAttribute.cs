using System.Reflection;

namespace Game.Platform.RemoteSettings;

/// <summary>Marks a record that an A/B test transmits as JSON in the name of its group, so that a check can find mistakes in the JSON.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AbTestSettingsAttribute(string test) : Attribute
{
    public string Test => test;

    /// <summary>All marked records in the assemblies, by their tests.</summary>
    public static IReadOnlyDictionary<string, Type> Find(IEnumerable<Assembly> assemblies) =>
        assemblies.SelectMany(static assembly => assembly.GetTypes()).Where(static type => type.IsDefined(typeof(AbTestSettingsAttribute))).ToDictionary(static type => type.GetCustomAttribute<AbTestSettingsAttribute>()!.Test);
}
