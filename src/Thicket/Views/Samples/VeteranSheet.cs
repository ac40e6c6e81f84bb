using Game.Screens.Characters;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>A screen as somebody sees it who has had everything for years, "ShopView.veteran".</summary>
[View]
internal sealed class VeteranSheet : IView
{
    private const string Suffix = ".veteran";

    public static bool Show(string name)
    {
        if (!name.EndsWith(Suffix, StringComparison.OrdinalIgnoreCase))
            return false;

        Runtime.Current.Set<ISamplePlayer>(new VeteranSample());
        return SampleScreens.Open(name[..^Suffix.Length]);
    }
}
