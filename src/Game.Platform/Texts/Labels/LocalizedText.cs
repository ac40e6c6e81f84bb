namespace Game.Platform.Texts;

/// <summary>Keeps the label beside it in the player's language: for texts with tokens, or in capitals. A plain text needs only its key.</summary>
public sealed partial class LocalizedText : Behaviour
{
    [Field] private string _key = "";
    [Field] private TextProcessingMode _textProcessingMode;
    [Field] private List<string> _tokens = [];

    private object?[]? _runtimeTokens;

    public string Key
    {
        get => _key;
        set
        {
            _key = value;
            UpdateTextContent();
        }
    }

    public TextProcessingMode TextProcessingMode
    {
        get => _textProcessingMode;
        set
        {
            _textProcessingMode = value;
            UpdateTextContent();
        }
    }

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
