/*
 * Finds screens whose base class has a type argument that does not resolve, and generates a class
 * of that name. ViewOf derives the namespace, base class and accessibility from the screen. All
 * results are collected, because Write puts the classes into one file together with a single
 * registry that finds their content types by name.
 */
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Ui;

/// <summary>Generates view classes that screens name but that do not exist, because their templates contain everything.</summary>
[Generator]
public sealed class ViewGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var views = context.SyntaxProvider
            .ForAttributeWithMetadataName(UiFacts.Screen, static (_, _) => true, static (match, _) => ViewOf((INamedTypeSymbol)match.TargetSymbol))
            .Where(static view => view.Name.Length > 0)
            .Collect();
        // The tuples compare by content, so two screens that yield the same entry produce one
        // class. Without any entry, no registry is generated either.
        context.RegisterSourceOutput(views, static (output, found) =>
        {
            if (found.Length > 0)
                output.AddSource("Views.g.cs", Write([.. found.Distinct()]));
        });
    }

    /// <summary>The missing view class in the type arguments of a screen's base class, and the class that it must extend.</summary>
    private static (string Namespace, string Name, string Base, bool IsPublic) ViewOf(INamedTypeSymbol screen)
    {
        if (screen.BaseType is { } above)
        {
            for (var i = 0; i < above.TypeArguments.Length; i++)
            {
                // An error type is a name that the compiler could not resolve. For a screen
                // declared as Shop : Screen<ShopView>, where Screen constrains its parameter to
                // View, ShopView is generated with View as its base. An argument whose parameter
                // has no constraint type is passed over, as nothing tells what to extend. The view
                // is public if the screen is, because a public class cannot have a less accessible
                // type in its base class.
                if (above.TypeArguments[i].TypeKind == TypeKind.Error && above.OriginalDefinition.TypeParameters[i].ConstraintTypes.FirstOrDefault() is { } wanted)
                    return (screen.ContainingNamespace.ToDisplayString(), above.TypeArguments[i].Name, wanted.Code(), screen.DeclaredAccessibility == Accessibility.Public);
            }
        }

        // The empty name marks a screen that needs no view; Initialize filters it out.
        return ("", "", "", false);
    }

    private static string Write((string Namespace, string Name, string Base, bool IsPublic)[] views)
    {
        var code = new StringBuilder(PartialWriter.Header);
        foreach (var view in views)
        {
            // With two dollar signs, single braces are plain text and double ones insert values.
            // The nested ContentFacts__ hides the one of the base class, whose Type it passes on
            // as the parent.
            code.Append($$"""
                namespace {{view.Namespace}}
                {
                {{(view.IsPublic ? "public" : "internal")}} sealed partial class {{view.Name}} : {{view.Base}}
                {
                protected override global::Engine.EngineObject CreateSame() => new {{view.Name}}();
                public new static class ContentFacts__
                {
                public static readonly global::Engine.ContentType Type = new(typeof({{view.Name}}), {{view.Base}}.ContentFacts__.Type, static () => new {{view.Name}}());
                }
                }
                }

                """);
        }

        // The module initializer registers the views without a call from other code. CreateLoaders
        // is empty because this source offers only types.
        code.Append("""
            namespace Engine.Generated
            {
            internal sealed class ViewRegistry : global::Engine.IContentTypeSource
            {
            [global::System.Runtime.CompilerServices.ModuleInitializer]
            internal static void Register() => global::Engine.ContentTypes.Add(new ViewRegistry());
            public void CreateLoaders(string key, global::System.Collections.Generic.List<object> into) { }
            public void Find(string name, global::System.Collections.Generic.List<global::Engine.ContentType> into)
            {
            switch (name)
            {

            """);
        // A view is found by its short name and by its name with the namespace, such as "ShopView"
        // and "Game.ShopView".
        foreach (var view in views)
            code.Append($"case \"{view.Name}\": case \"{view.Namespace}.{view.Name}\": into.Add({view.Namespace}.{view.Name}.ContentFacts__.Type); break;\n");

        return code.Append("}\n}\n}\n}\n").ToString();
    }
}
