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

/// <summary>One of the pages beside an animal: <c>&lt;SidebarButton button="Items" icon="item_tag_rare" key="item" isSelected="{IsOpen}" onClick="Open"/&gt;</c>.</summary>
public sealed partial class SidebarButton : Button
{
    [Bind] public partial CharSideBarButton Button { get; set; }
    [Bind] public partial bool IsSelected { get; set; }

    /// <summary>Otherwise a tap raises <see cref="OnDisabledClick"/> alone.</summary>
    [Bind] public partial bool IsEnabled { get; set; } = true;

    /// <summary>How much there is to see on the page.</summary>
    [Bind] public partial int News { get; set; }

    /// <summary>Why a tap does nothing.</summary>
    [Bind, TextKey] public partial string RefusalKey { get; set; } = "";

    [Field] public ObjectEvent OnDisabledClick { get; private set; } = new();

    [Bind] public float Opacity => IsEnabled ? 1 : 0.55f;

    /// <summary>Guides find the way to a page by the page's name.</summary>
    partial void OnButtonChanged() => SceneObject.Name = Button.ToString().ToLowerInvariant();

    public override void Click()
    {
        if (IsEnabled)
        {
            base.Click();
            return;
        }

        OnDisabledClick.Invoke();
        if (RefusalKey.Length > 0)
            TooltipView.Explain(RectTransform, "", Localize(RefusalKey), AnchorType.Right);
    }
}
