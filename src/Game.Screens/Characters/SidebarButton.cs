using Engine.Ui;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>The pages about one animal.</summary>
public enum CharSideBarButton
{
    Info,
    Upgrades,
    Items,
    Weapons,
    Cosmetics,
}

/// <summary>
/// The button of a page about an animal:
/// <c>&lt;SidebarButton button="Items" icon="item_tag_rare" key="item" isSelected="{IsOpen}" onClick="Open"/&gt;</c>.
/// </summary>
public sealed partial class SidebarButton : Button
{
    [Bind] public partial CharSideBarButton Button { get; set; }
    [Bind] public partial bool IsSelected { get; set; }

    /// <summary>Whether the button works. Otherwise a tap only raises <see cref="OnDisabledClick"/>.</summary>
    [Bind] public partial bool IsEnabled { get; set; } = true;

    /// <summary>The number of things to do on the page.</summary>
    [Bind] public partial int News { get; set; }

    /// <summary>The text that explains why the button is disabled.</summary>
    [Bind, TextKey] public partial string RefusalKey { get; set; } = "";

    [Field] public ObjectEvent OnDisabledClick { get; private set; } = new();

    [Bind] public float Opacity => IsEnabled ? 1 : 0.55f;

    /// <summary>Names the object after its page, so that guides can find it.</summary>
    partial void OnButtonChanged() => SceneObject.Name = Button.ToString().ToLowerInvariant();

    protected override void Act()
    {
        if (IsEnabled)
        {
            base.Act();
            return;
        }

        OnDisabledClick.Invoke();
        if (RefusalKey.Length > 0)
            TooltipView.Explain(RectTransform, "", Localize(RefusalKey), AnchorType.Right);
    }
}
