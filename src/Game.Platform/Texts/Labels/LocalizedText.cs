namespace Game.Platform.Texts;

/// <summary>Keeps the label of the same object in the player's language, for texts with tokens or in capitals.</summary>
/// <remarks>A plain text needs no such component, only a key on its label.</remarks>
public sealed partial class LocalizedText : Behaviour
{
    [Field, TextKey] public partial string Key { get; set; } = "";
    [Field] public partial TextProcessingMode TextProcessingMode { get; set; }
    [Field] private List<string> _tokens = [];

    private object?[]? _runtimeTokens;

    /// <summary>The values of the placeholders. Those of the template until others are set.</summary>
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
