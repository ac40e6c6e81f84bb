namespace Game.Platform.Texts;

/// <summary>Marks a property that holds the key of a text, so that tests find a missing text before a player sees its key.</summary>
/// <param name="endings">Endings that code appends to the key, such as "_with_line_break". Their texts must exist, too.</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class TextKeyAttribute(params string[] endings) : Attribute
{
    public IReadOnlyList<string> Endings => endings;
}
