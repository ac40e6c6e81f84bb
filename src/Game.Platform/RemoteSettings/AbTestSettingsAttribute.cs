using System.Reflection;
using Game.Platform.Reporting;

namespace Game.Platform.RemoteSettings;

/// <summary>Marks a record that an A/B test transmits as JSON in the name of its group, so that a check can find mistakes in the JSON.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AbTestSettingsAttribute(string test) : Attribute
{
    public string Test => test;

    /// <summary>All marked records in the assemblies, by their tests.</summary>
    public static IReadOnlyDictionary<string, Type> Find(IEnumerable<Assembly> assemblies) =>
        (from assembly in assemblies
         from found in AttributeTable.Find<AbTestSettingsAttribute>(assembly)
         select (found.Argument, Type: assembly.ManifestModule.ResolveType(found.Type))).ToDictionary();
}
