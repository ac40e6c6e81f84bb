/*
 * Holds a provisional choice of a privacy filter, starting from the one that the caller passes as
 * the model. Each option refers back to the popup and compares itself with Chosen, so a new choice
 * moves the selection without rebuilding the options. The caller reads Chosen after the popup has
 * closed.
 */
using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Clans;

/// <summary>Lets the player choose between clans that anybody can join, clans with applications, or both.</summary>
[Screen]
public sealed partial class ClanPrivacyFilterPopupViewController : PopupController<ClanPrivacyFilterPopupView, PrivacyFilter>
{
    [Bind] public partial PrivacyFilter Chosen { get; private set; }

    [Bind] public partial IReadOnlyList<PrivacyOption> Options { get; private set; } = [];

    protected override void Present()
    {
        Chosen = Model;
        // Built from the enum, so a new filter value gets a row by itself, but it needs a NameKey
        // too.
        Options = [.. Enum.GetValues<PrivacyFilter>().Select(filter => new PrivacyOption(this, filter))];
        base.Present();
    }

    [Handler] private void Choose(PrivacyOption option) => Chosen = option.Filter;

    [Sample] private static PrivacyFilter Sample() => PrivacyFilter.Open;
}

/// <summary>One of the choices.</summary>
public sealed partial class PrivacyOption(ClanPrivacyFilterPopupViewController popup, PrivacyFilter filter)
{
    public PrivacyFilter Filter => filter;
    [Bind] public string Name => Localize(filter.NameKey);
    [Bind] public bool IsSelected => popup.Chosen == filter;
}
