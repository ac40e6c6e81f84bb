using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace Engine.Generators.Fields;

/// <summary>Writes the assembly's list of types that content can name.</summary>
internal static class RegistryWriter
{
    public static string Write(IEnumerable<GeneratedType?> types, IEnumerable<GeneratedLoader> loaders)
    {
        var named = types.Where(static type => type?.ShortName != null).Select(static type => type!).OrderBy(static type => type.FullName, System.StringComparer.Ordinal).ToArray();
        var keys = loaders.GroupBy(static loader => loader.Key).ToArray();
        if (named.Length == 0 && keys.Length == 0)
            return "";

        var code = new StringBuilder(PartialWriter.Header);
        code.Append("""
            namespace Engine.Generated;
            internal sealed class ContentRegistry : global::Engine.IContentTypeSource
            {
            [global::System.Runtime.CompilerServices.ModuleInitializer]
            internal static void Register() => global::Engine.ContentTypes.Add(new ContentRegistry());
            public void Find(string name, global::System.Collections.Generic.List<global::Engine.ContentType> into)
            {
            switch (name)
            {

            """);
        var index = named.Select(static (type, place) => (type.FullName, place)).ToDictionary(static pair => pair.FullName, static pair => pair.place);

        foreach (var group in named.GroupBy(static type => type.ShortName!))
            code.Append($"case \"{group.Key}\": {string.Concat(group.Select(type => $"into.Add(T{index[type.FullName]}()); "))}break;\n");

        foreach (var type in named.Where(static type => type.ElementName != null))
            code.Append($"case \"{type.ElementName}\": into.Add(T{index[type.FullName]}()); break;\n");

        foreach (var type in named.Where(static type => type.FullName != type.ShortName))
            code.Append($"case \"{type.FullName}\": into.Add(T{index[type.FullName]}()); break;\n");

        code.Append("}\n}\n");

        // A method a type: asking for one name must not make the runtime load every type.
        foreach (var type in named)
            code.Append($"private static global::Engine.ContentType T{index[type.FullName]}() => {type.Code}.{ContentFacts.Facts}.Type;\n");

        code.Append("public void CreateLoaders(string key, global::System.Collections.Generic.List<object> into)\n{\nswitch (key)\n{\n");
        foreach (var group in keys)
            code.Append($"case {TypeFacts.Quote(group.Key)}: {string.Concat(group.Select(static loader => $"into.Add(new {loader.Code}()); "))}break;\n");

        return code.Append("}\n}\n}\n").ToString();
    }
}
