using Engine.Input;
using Game.Platform.Texts;

namespace Thicket.Views;

/// <summary>Shows screens in a language. The tabulator key switches to the next one.</summary>
internal sealed partial class ShownLanguage : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    /// <summary>Loads the texts of a language, by default those of the first one.</summary>
    public static void Start(string? id)
    {
        LocalizationManager.Initialize();
        var isLoaded = false;
        LocalizationManager.StartSetPreferredLanguage(id ?? LocalizationManager.BuildTimeLanguages[0].Id, () => isLoaded = true);
        while (!isLoaded)
            Runtime.Current.Frame(1 / 60.0);

        new SceneObject("Language").AddComponent<ShownLanguage>();
    }

    protected override void Update()
    {
        if (!Input.WasPressed(Key.Tab))
            return;

        var languages = LocalizationManager.BuildTimeLanguages.Select(static language => language.Id).ToList();
        var next = languages.IndexOf(LocalizationManager.SelectedLanguage) + 1;
        LocalizationManager.StartSetPreferredLanguage(languages[next % languages.Count]);
    }
}
