/*
 * Maps each kind of toast to the colours, sprite and text of its icon, in an asset that
 * MessageView asks through GetAttributes just before it plays.
 */
using Engine.Ui;
using Game.Platform.Logs;

namespace Game.Screens.Widgets;

/// <summary>The kinds of toasts, which decide on colours and icon.</summary>
public enum ToastMessageType
{
    /// <summary>
    /// The numbers are written out and skip 2, so adding or moving a member leaves the others'
    /// values alone.
    /// </summary>
    Error = 0,
    Confirmation = 1,
    Warning = 3,
    ForbiddenAction = 4,
    TrophiesMilestone = 5,
    MissionProgress = 6,
    ClanPurchaseClaimed = 7,
    LiveEventProgress = 8,
}

/// <summary>The look of a kind of toast.</summary>
public sealed partial class ToastMessageAttributes
{
    [Field] public Color IconBackground { get; set; }
    [Field] public Color IconColor { get; set; }
    [Field] public Sprite? IconSprite { get; set; }
    [Field] public string IconText { get; set; } = "";
}

/// <summary>The looks of all toasts.</summary>
public sealed partial class ToastMessageAttributesObject : DataAsset
{
    [Field] public OrderedDictionary<ToastMessageType, ToastMessageAttributes> Toasts { get; set; } = [];

    public ToastMessageAttributes GetAttributes(ToastMessageType type)
    {
        if (Toasts.TryGetValue(type, out var known))
            return known;

        // A kind without an entry borrows the first one, so the order of the entries matters. An
        // empty asset gives blank attributes instead.
        LogUtils.LogError($"ToastMessageAttributes does not contain [{type}]. Defaulting to first.");
        return Toasts.Count > 0 ? Toasts.GetAt(0).Value : new ToastMessageAttributes();
    }
}
