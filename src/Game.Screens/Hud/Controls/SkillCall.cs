using System.Numerics;
using Engine.Ui;
using Game.Match.Inventory;
using Game.Match.Players;

namespace Game.Screens.Hud;

/// <summary>Call to action: a control shines while its skill would help, and says once in a match what it is good for.</summary>
public abstract partial class SkillCall : UiBehaviour
{
    [Dependency] protected partial MainPlayerHolder? MainPlayer { get; }

    private const float SecondsBetweenLooks = 0.25f;
    private const float SecondsToRead = 3.5f;
    private const float SecondsToGrow = 0.8f;

    [Field] private Image _ring = null!;

    private double _nextLook;

    protected SkillSlotView Slot { get; private set; } = null!;

    /// <summary>The reason was told; there is no time to read it again in the heat of a fight.</summary>
    protected bool HasSpoken { get; set; }

    protected override void Awake()
    {
        Slot = GetComponentInParent<SkillSlotView>()!;
        _ring.SceneObject.SetActive(false);
    }

    protected override void Update()
    {
        var now = Runtime.Current.Time.Now;
        if (now < _nextLook || MainPlayer is not { InventoryHolder: { IsLocal: true, Behaviour: var inventory }, Behaviour: var own } || !inventory.Exists() || !own.Exists())
            return;

        _nextLook = now + SecondsBetweenLooks;
        var isCalling = IsWorthIt(own, inventory);
        if ((isCalling || IsWorthKnowing(own, inventory)) && !HasSpoken && FindReason(own) is { } reason
            && GetComponentInParent<GameplayView>() is { Refusal: var note } && (IsUrgent || note.IsFree))
        {
            HasSpoken = true;
            note.Show(Slot.RectTransform, reason, SecondsToRead);
        }

        if (isCalling != _ring.SceneObject.ActiveSelf)
            Shine(isCalling);
    }

    /// <summary>It takes the place of what else there is to read, and does not wait until that was read.</summary>
    protected virtual bool IsUrgent => false;

    protected abstract bool IsWorthIt(PlayerController own, GameInventoryController inventory);

    /// <summary>The skill would help if the player went where it works.</summary>
    protected virtual bool IsWorthKnowing(PlayerController own, GameInventoryController inventory) => false;

    protected abstract string? FindReason(PlayerController own);

    private void Shine(bool isCalling)
    {
        _ring.SceneObject.SetActive(isCalling);
        Tween.Kill(_ring);
        if (!isCalling)
            return;

        _ring.RectTransform.LocalScale = Vector3.One;
        _ring.Color = Color.White;
        Tween.Sequence()
            .Append(_ring.RectTransform.TweenScale(1.45f, SecondsToGrow).Ease(Ease.OutQuad))
            .Join(_ring.TweenFade(0, SecondsToGrow))
            .Loops(-1)
            .For(_ring);
    }
}
