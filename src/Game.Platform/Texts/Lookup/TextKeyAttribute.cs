namespace Game.Platform.Texts;

/// <summary>Marks what names a text in an asset or on a widget, so that a missing text is noticed before a player sees its key.</summary>
/// <param name="endings">What the key is also used with, such as "_with_line_break".</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class TextKeyAttribute(params string[] endings) : Attribute
{
    public IReadOnlyList<string> Endings => endings;
}
