/*
 * Pairs a menu controller with a view that holds a web view, and passes that web view on to
 * callers.
 */
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Pages;

namespace Thicket.Views;

/// <summary>A web page that fills the screen.</summary>
[Screen]
internal sealed partial class SampleWebController : MenuController<SampleWebView>
{
    public WebView Page => ViewInstance.Page;
}

internal sealed partial class SampleWebView : MenuView
{
    [Part] public WebView Page { get; private set; } = null!;
}
