using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Engine.Generators.Classes;

/// <summary>One attribute on one class, as plain texts, so that unchanged classes cost nothing at the next build.</summary>
/// <param name="Class">The code of the class's name.</param>
/// <param name="Attribute">The code of the attribute's name.</param>
/// <param name="Value">The code that makes the attribute.</param>
/// <param name="IsTold">The attribute wants to hear of the class as a type argument.</param>
/// <param name="IsMade">The attribute makes objects of the class.</param>
/// <param name="Key">What no other class may have; none when they may share everything.</param>
/// <param name="Problem">Why the class cannot be on the list.</param>
/// <param name="Place">Where the attribute stands.</param>
internal sealed record ClassEntry(string Class, string Attribute, string Value, bool IsTold, bool IsMade, string? Key, string? Problem, Place Place);

/// <summary>A location without the tree that it is in.</summary>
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
