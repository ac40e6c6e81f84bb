using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace Engine.Generators.Fields;

/// <summary>Generates the assembly's list of types that content can name.</summary>
internal static class RegistryWriter
{
    public static string Write(IEnumerable<GeneratedType?> types)
    {
        var named = types.Where(static type => type?.ShortName != null).Select(static type => type!).OrderBy(static type => type.FullName, System.StringComparer.Ordinal).ToArray();
        if (named.Length == 0)
            return "";

        var code = new StringBuilder(PartialWriter.Header);
        code.Append("""
            namespace Engine.Generated;
            internal sealed class ContentRegistry : global::Engine.IContentTypeSource
            {
            [global::System.Runtime.CompilerServices.ModuleInitializer]
            internal static void Register() => global::Engine.ContentTypes.Add(new ContentRegistry());

            """);
        var index = named.Select(static (type, place) => (type.FullName, place)).ToDictionary(static pair => pair.FullName, static pair => pair.place);
        WriteFind(code, named, index);

        // Each type has its own method, so that a search for one name does not make the runtime load every type.
        foreach (var type in named)
            code.Append($"private static global::Engine.ContentType T{index[type.FullName]}() => {type.Code}.{ContentFacts.Facts}.Type;\n");

        return code.Append("}\n").ToString();
    }

    /// <summary>
    /// Generates the search by name, with a method for each name length: a single method for thousands of names would take megabytes when
    /// it is compiled.
    /// </summary>
    private static void WriteFind(StringBuilder code, GeneratedType[] named, Dictionary<string, int> index)
    {
        var lengths = named.Select(static type => (Name: type.ShortName!, Type: type))
            .Concat(named.Where(static type => type.FullName != type.ShortName).Select(static type => (Name: type.FullName, Type: type)))
            .Concat(named.Where(static type => type.ElementName != null).Select(static type => (Name: type.ElementName!, Type: type)))
            .GroupBy(static entry => entry.Name)
            .GroupBy(static group => group.Key.Length)
            .ToArray();

        const string find = "(string name, global::System.Collections.Generic.List<global::Engine.ContentType> into)\n{\nswitch (name";
        code.Append($"public void Find{find}.Length)\n{{\n");
        foreach (var length in lengths)
            code.Append($"case {length.Key}: Find{length.Key}(name, into); break;\n");

        code.Append("}\n}\n");
        foreach (var length in lengths)
        {
            code.Append($"private static void Find{length.Key}{find})\n{{\n");
            foreach (var group in length)
                code.Append($"case \"{group.Key}\": {string.Concat(group.Select(entry => $"into.Add(T{index[entry.Type.FullName]}()); "))}break;\n");

            code.Append("}\n}\n");
        }
    }
}
