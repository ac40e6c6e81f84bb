namespace Engine.Ui;

/// <summary>Updates all bindings whose values have changed, once a frame before the layout.</summary>
internal sealed partial class BindingSystem : IRuntimeService
{
    [Dependency] private partial ITextSource? TextSource { get; }

    private const int MostRounds = 100;

    private readonly Changes _language = new();
    private List<Binding> _outdated = [];
    private List<Binding> _working = [];
    private ITextSource? _texts;

    /// <summary>Increases when the language or its number formats change.</summary>
    public int LanguageVersion { get; private set; }

    public void Attach(Runtime runtime) => runtime.Loop.On(FramePhase.Layout, Run, order: -200);

    public void Add(Binding binding) => _outdated.Add(binding);

    /// <summary>Formats a value in the player's language, and subscribes the current watcher to changes of the language.</summary>
    public string Write(object? value, string? format)
    {
        if (value is null or string)
            return (string?)value ?? "";

        if (TextSource is not { } texts)
            return ValueTexts.Write(value, format);

        if (_texts != texts)
        {
            _texts?.Changed -= ChangeLanguage;
            _texts = texts;
            texts.Changed += ChangeLanguage;
        }

        _language.Read();
        return texts.Write(value, format);
    }

    /// <summary>Updates until no binding is outdated, because a changed value may change others that widgets derive from it.</summary>
    internal void Run()
    {
        for (var round = 0; _outdated.Count > 0; round++)
        {
            (_outdated, _working) = (_working, _outdated);
            if (round >= MostRounds)
            {
                Log.Error($"{_working[0]} keeps changing what it depends on.");
                _working.Clear();
                return;
            }

            foreach (var binding in _working)
                binding.Update();

            _working.Clear();
        }
    }

    private void ChangeLanguage()
    {
        LanguageVersion++;
        _language.Raise();
    }
}
