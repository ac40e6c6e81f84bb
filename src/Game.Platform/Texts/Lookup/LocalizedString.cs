namespace Game.Platform.Texts;

/// <summary>A text as the player reads it, and its language.</summary>
public sealed record LocalizedString(string Text, LanguageEnum Language)
{
    public string Text { get; } = string.IsNullOrWhiteSpace(Text) ? "" : Text;

    public override string ToString() => Text;
}
