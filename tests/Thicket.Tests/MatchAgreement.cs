using System.Globalization;
using System.Reflection;
using Engine.Network;
using Game.Match.Input;
using Game.Match.Rulesets;
using Thicket.Content;

namespace Thicket.Tests;

/// <summary>Everything that server and clients of a match must agree on, in named parts: the numbers in content, and the format of messages.</summary>
internal static class MatchAgreement
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Assembly[] Networked = [typeof(NetworkBehaviour).Assembly, typeof(RulesetData).Assembly];

    /// <summary>Reads the numbers of all assets that both sides of a match use.</summary>
    /// <param name="folder">The folder with the content.</param>
    public static List<MatchPart> ReadContent(string folder)
    {
        GameContent.IncludeTypes();
        using var runtime = new Runtime(new RuntimeOptions { ContentFolder = folder, Headless = true, SkipsPresentation = true });
        using var scope = runtime.Enter();
        var content = runtime.Get<AssetDatabase>().Main;
        var parts = new List<MatchPart>();
        foreach (var name in content.AssetNames.Distinct())
        {
            var path = content.FindPath(name)!;

            // Players are alone in lessons, so the program that hosts these matches is their own.
            if (!path.EndsWith(".xml", StringComparison.Ordinal) || path.StartsWith("tutorials/", StringComparison.Ordinal))
                continue;

            var asset = content.Load<EngineObject>(name);
            if (asset.Exists() && MatchNumbers.IsShared(asset))
                parts.Add(new MatchPart(name, $"content/{path}", MatchNumbers.Describe(asset)));
        }

        return parts;
    }

    /// <summary>Describes the members of all networked classes and records in the order in which they are sent.</summary>
    public static IEnumerable<MatchPart> ReadMessages()
    {
        var enums = new HashSet<Type>();
        var types = Networked.SelectMany(static assembly => assembly.GetTypes()).ToArray();
        foreach (var type in types)
        {
            string[] members =
                typeof(NetworkBehaviour).IsAssignableFrom(type) ? [.. DescribeState(type, enums), .. DescribeCalls(type, enums)]
                : type.GetInterfaces().Any(static candidate => candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(IWireRecord<>)) && !type.IsInterface ? [.. DescribeRecord(type, enums)]
                : [];
            if (members.Length > 0)
                yield return new MatchPart($"class {StableHash.NameOf(type)}", null, string.Join('\n', members));
        }

        foreach (var namesakes in enums.GroupBy(StableHash.NameOf))
            yield return new MatchPart($"enum {namesakes.Key}", null, string.Join('\n', namesakes.Select(DescribeEnum).Order(StringComparer.Ordinal)));
    }

    private static string DescribeEnum(Type type) =>
        string.Join(' ', Enum.GetNames(type).Select(name => FormattableString.Invariant($"{name}={Convert.ToDecimal(Enum.Parse(type, name), CultureInfo.InvariantCulture)}")));

    private static IEnumerable<string> DescribeState(Type type, HashSet<Type> enums) =>
        from member in type.GetMembers(Own)
        where member.IsDefined(typeof(SyncAttribute))
        orderby member is FieldInfo, member.MetadataToken
        select $"{member.Name}: {Describe(member is PropertyInfo property ? property.PropertyType : ((FieldInfo)member).FieldType, member, enums)}";

    /// <summary>Calls are identified by their names, so their order does not matter.</summary>
    private static IEnumerable<string> DescribeCalls(Type type, HashSet<Type> enums) =>
        from call in type.GetMethods(Own).OrderBy(static call => call.Name, StringComparer.Ordinal)
        let kind = call.GetCustomAttribute<RemoteCallAttribute>()
        where kind != null
        select $"{kind.GetType().Name} {call.Name}({string.Join(", ", call.GetParameters().Select(parameter => Describe(parameter.ParameterType, parameter, enums)))})";

    private static IEnumerable<string> DescribeRecord(Type type, HashSet<Type> enums)
    {
        yield return $"{type.GetCustomAttribute<InputAttribute>()?.Key:d} {type.GetCustomAttribute<WireAttribute>()?.Form}";

        foreach (var field in type.GetFields(Own).OrderBy(static field => field.MetadataToken))
        {
            // The attribute may be on the property of the field, or on the parameter of the record.
            var name = field.Name.Split('<', '>') is [_, var property, _] ? property : field.Name;
            var parameter = type.GetConstructors(Own).SelectMany(static constructor => constructor.GetParameters()).FirstOrDefault(parameter => parameter.Name == name && parameter.IsDefined(typeof(WireAttribute)));
            yield return $"{name}: {Describe(field.FieldType, (ICustomAttributeProvider?)parameter ?? (ICustomAttributeProvider?)type.GetProperty(name, Own) ?? field, enums)}";
        }
    }

    private static string Describe(Type type, ICustomAttributeProvider member, HashSet<Type> enums)
    {
        var inner = type.HasElementType ? type.GetElementType()! : type;
        enums.UnionWith(inner.GetGenericArguments().Append(inner).Where(static candidate => candidate.IsEnum));
        return $"{StableHash.NameOf(type)} {member.GetCustomAttributes(typeof(WireAttribute), inherit: false).Cast<WireAttribute>().FirstOrDefault()?.Form}";
    }
}

/// <summary>A part of <see cref="MatchAgreement"/>.</summary>
/// <param name="File">The file that defines the part; null for code.</param>
/// <param name="Text">All values of the part.</param>
internal sealed record MatchPart(string Name, string? File, string Text)
{
    public string Hash => $"{StableHash.Of(Text):x8}";
}
