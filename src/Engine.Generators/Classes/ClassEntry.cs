using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Engine.Generators.Classes;

/// <summary>One attribute on one class. It holds only text, so that unchanged classes are cached between builds.</summary>
/// <param name="Class">The class name as code.</param>
/// <param name="Attribute">The attribute name as code.</param>
/// <param name="Value">The expression that creates the attribute.</param>
/// <param name="IsTold">Whether the attribute has a method For, which is called with the class as its type argument.</param>
/// <param name="IsMade">Whether the attribute can create objects of the class.</param>
/// <param name="Key">The unique key; null if the attribute has none.</param>
/// <param name="Problem">The reason why the class cannot be on the list, if there is one.</param>
/// <param name="Place">The location of the attribute.</param>
internal sealed record ClassEntry(string Class, string Attribute, string Value, bool IsTold, bool IsMade, string? Key, string? Problem, Place Place);

/// <summary>A location without its syntax tree, which would otherwise stay in memory.</summary>
internal readonly record struct Place(string File, TextSpan Span, LinePositionSpan Lines)
{
    public static Place Of(SyntaxNode node)
    {
        var location = node.GetLocation();
        return new Place(location.SourceTree!.FilePath, location.SourceSpan, location.GetLineSpan().Span);
    }

    public Location ToLocation() => Location.Create(File, Span, Lines);

    public override string ToString() => $"{File}({Lines.Start.Line + 1})";
}
