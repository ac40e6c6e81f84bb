namespace Game.Platform.Texts;

/// <summary>Keeps the label beside it in the player's language: for texts with tokens, or in capitals. A plain text needs only its key.</summary>
public sealed partial class LocalizedText : Behaviour
{
    [Field, TextKey] public partial string Key { get; set; } = "";
    [Field] public partial TextProcessingMode TextProcessingMode { get; set; }
    [Field] private List<string> _tokens = [];

    private object?[]? _runtimeTokens;

    /// <summary>What the placeholders of the text stand for; the template's own tokens until others are set.</summary>
    public object?[] Tokens
    {
        get => _runtimeTokens ??= [.. _tokens];
        set
        {
            _runtimeTokens = value;
            UpdateTextContent();
        }
    }

    public void UpdateTextContent() =>
        Localizer.ApplyLocalization(SceneObject, Localizer.Localize(Key, Tokens).ToProcessingMode(TextProcessingMode));

    private void OnFieldChanged() => UpdateTextContent();

    protected override void OnEnable()
    {
        Localization.StringsLoaded += UpdateTextContent;
        Localization.LanguageChanged += UpdateTextContent;
        UpdateTextContent();
    }

    protected override void OnDisable()
    {
        Localization.StringsLoaded -= UpdateTextContent;
        Localization.LanguageChanged -= UpdateTextContent;
    }
}
