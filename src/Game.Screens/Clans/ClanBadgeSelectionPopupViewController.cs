using Engine.Ui;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Clans;

/// <summary>
/// Lets the player compose a badge: <c>if (await Screens.Open&lt;ClanBadgeSelectionPopupViewController&gt;(badge) is { Chosen: { } chosen })</c>.
/// </summary>
[Screen]
public sealed partial class ClanBadgeSelectionPopupViewController : PopupController<ClanBadgeSelectionPopupView, ClanBadge>
{
    [Dependency] private partial BadgeColors Colors { get; }
    [Dependency] private partial BadgeIcons Emblems { get; }

    /// <summary>The new badge; none if the player has closed the popup without saving.</summary>
    public ClanBadge? Chosen { get; private set; }

    /// <summary>The badge as composed so far.</summary>
    [Bind] public partial ClanBadge Badge { get; internal set; } = new();

    [Bind] public partial IReadOnlyList<BadgeOption> LeftColors { get; private set; } = [];
    [Bind] public partial IReadOnlyList<BadgeOption> RightColors { get; private set; } = [];
    [Bind] public partial IReadOnlyList<BadgeOption> Icons { get; private set; } = [];

    protected override void Present()
    {
        // A code that this version does not know is shown as the first one, so the first one is selected.
        Badge = new ClanBadge
        {
            LeftColor = Model.LeftColor < Colors.NumberOfColors ? Model.LeftColor : 0,
            RightColor = Model.RightColor < Colors.NumberOfColors ? Model.RightColor : 0,
            Icon = Model.Icon < Emblems.NumberOfIcons ? Model.Icon : 0,
        };
        LeftColors = ListColors(static badge => badge.LeftColor, static (badge, code) => badge.LeftColor = code);
        RightColors = ListColors(static badge => badge.RightColor, static (badge, code) => badge.RightColor = code);
        Icons = [.. Enumerable.Range(0, Emblems.NumberOfIcons).Select(code => new BadgeOption(this, code, static badge => badge.Icon, static (badge, chosen) => badge.Icon = chosen) { Icon = Emblems.DecodeBadgeIcon(code) })];
        base.Present();
        this.ReportShow();
    }

    private IReadOnlyList<BadgeOption> ListColors(Func<ClanBadge, int> read, Action<ClanBadge, int> write) =>
        [.. Enumerable.Range(0, Colors.NumberOfColors).Select(code => new BadgeOption(this, code, read, write) { Color = Colors.DecodeBadgeColor(code) })];

    [Handler] private void Choose(BadgeOption option) => option.Choose();

    [Handler]
    private void Confirm()
    {
        Chosen = Badge;
        Close();
    }

    [Sample] private static ClanBadge Sample() => new() { LeftColor = 7, RightColor = 6, Icon = 6 };
}

/// <summary>A colour or an emblem to choose.</summary>
public sealed partial class BadgeOption(ClanBadgeSelectionPopupViewController editor, int code, Func<ClanBadge, int> read, Action<ClanBadge, int> write)
{
    [Bind] public Color Color { get; init; } = Color.White;
    [Bind] public Sprite? Icon { get; init; }
    [Bind] public bool IsSelected => read(editor.Badge) == code;

    public void Choose()
    {
        var badge = editor.Badge.Clone();
        write(badge, code);
        editor.Badge = badge;
    }
}

/// <summary>The button for a colour or an emblem.</summary>
public sealed partial class BadgeOptionView : Button
{
    [Bind] public partial BadgeOption? Option { get; set; }
}
