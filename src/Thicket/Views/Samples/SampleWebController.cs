using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Pages;

namespace Thicket.Views;

/// <summary>A page of a service over the whole screen.</summary>
[Screen]
internal sealed partial class SampleWebController : MenuController<SampleWebView>
{
    public WebView Page => ViewInstance.Page;
}

internal sealed partial class SampleWebView : MenuView
{
    [Part] public WebView Page { get; private set; } = null!;
}
