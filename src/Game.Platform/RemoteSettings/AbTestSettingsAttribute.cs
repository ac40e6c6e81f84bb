using System.Reflection;

namespace Game.Platform.RemoteSettings;

/// <summary>Marks a record that an A/B test carries as JSON in the name of its group, so that mistakes in it can be found.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AbTestSettingsAttribute(string test) : Attribute
{
    public string Test => test;

    /// <summary>All that assemblies know, by their tests.</summary>
    public static IReadOnlyDictionary<string, Type> Find(IEnumerable<Assembly> assemblies) =>
        assemblies.SelectMany(static assembly => assembly.GetTypes()).Where(static type => type.IsDefined(typeof(AbTestSettingsAttribute))).ToDictionary(static type => type.GetCustomAttribute<AbTestSettingsAttribute>()!.Test);
}
