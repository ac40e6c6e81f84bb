using Game.LiveOps.Pages;
using Game.LiveOps.Popups;
using Game.Platform.Logs;

namespace Game.Screens.Pages;

/// <summary>Shows pages with a chain of offers, of which the player can buy only one at a time.</summary>
internal sealed partial class PlacedOffers(ILogger logger) : IPopupRenderer
{
    private const string ButtonPrefix = "trigger-offer-";

    [Dependency] private partial AssetDatabase Assets { get; }

    private readonly HashSet<string> _closed = [];

    /// <summary>Whether the game has opened an offer. The page is rendered again when the player turns the window.</summary>
    private bool _isChosen;

    public async Task<SceneObject> RenderPopup(PopupConfig popupConfig, PagePictures pictures, Action<PopupClick> onClick, bool debugMode, CancellationToken cancellation)
    {
        // Disabled buttons would ignore taps. They are enabled here and filtered below, since the page may open them later.
        foreach (var button in FindButtons(popupConfig.Objects))
        {
            if (button is not { Disabled: true, Name: { } name } || !name.StartsWith(ButtonPrefix, StringComparison.Ordinal))
                continue;

            button.Disabled = false;
            if (!_isChosen)
                _closed.Add(GetMessage(name[ButtonPrefix.Length..]));
        }

        var renderer = new NativePopupRenderer(logger, Assets.Load<PopupFonts>()?.Looks ?? [], short.MaxValue);
        return await renderer.RenderPopup(popupConfig, pictures, Report, debugMode, cancellation);

        void Report(PopupClick click)
        {
            if (!_closed.Contains(click.ClickEventName ?? ""))
                onClick(click);
        }
    }

    /// <summary>Forgets which offers of the last page were open.</summary>
    public void Reset()
    {
        _closed.Clear();
        _isChosen = false;
    }

    /// <summary>Leaves only one of the offers open.</summary>
    public void Open(int number, int count)
    {
        Reset();
        _isChosen = true;
        _closed.UnionWith(Enumerable.Range(1, count).Where(other => other != number).Select(static other => GetMessage($"{other}")));
    }

    private static string GetMessage(string number) => $"{Messaging.ToolScheme}://buyoffer?offerIndex={number}";

    private static IEnumerable<ButtonConfig> FindButtons(IEnumerable<ObjectConfig> objects) =>
        objects.SelectMany(static element => element.Components.OfType<ButtonConfig>().Concat(FindButtons(element.Objects)));
}
