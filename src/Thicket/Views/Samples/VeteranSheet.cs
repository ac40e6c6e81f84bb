using Game.Screens.Characters;
using Game.Screens.Navigation;

namespace Thicket.Views;

/// <summary>"ShopView.veteran": shows a screen for a player who has played for years and owns everything.</summary>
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
