/*
 * Asks the derived class about four times a second whether the skill would help, and starts or
 * stops a pulsing ring when the answer changes. The ring's active state is the only record of the
 * last answer.
 */
using System.Numerics;
using Engine.Ui;
using Game.Match.Inventory;
using Game.Match.Players;

namespace Game.Screens.Hud;

/// <summary>Call to action: highlights a control while its skill would help.</summary>
public abstract partial class SkillCall : UiBehaviour
{
    [Dependency] protected partial MainPlayerHolder? MainPlayer { get; }

    private const float SecondsBetweenLooks = 0.25f;
    private const float SecondsToGrow = 0.8f;

    [Field] private Image _ring = null!;

    private double _nextLook;

    public SkillSlotView Slot { get; private set; } = null!;

    /// <summary>Whether the control is highlighted.</summary>
    public bool IsCalling => _ring.SceneObject.ActiveSelf;

    protected override void Awake()
    {
        Slot = GetComponentInParent<SkillSlotView>()!;
        _ring.SceneObject.SetActive(false);
    }

    protected override void Update()
    {
        var now = Runtime.Current.Time.Now;
        // Without a local inventory and animal the ring keeps its state, and the next look is not
        // postponed.
        if (now < _nextLook || MainPlayer is not { InventoryHolder: { IsLocal: true, Behaviour: var inventory }, Behaviour: var own } || !inventory.Exists() || !own.Exists())
            return;

        _nextLook = now + SecondsBetweenLooks;
        var isCalling = IsWorthIt(own, inventory);
        // Restarting at each look would cut the pulse of 0.8 seconds off after about 0.25.
        if (isCalling != IsCalling)
            Shine(isCalling);
    }

    protected abstract bool IsWorthIt(PlayerController own, GameInventoryController inventory);

    private void Shine(bool isCalling)
    {
        _ring.SceneObject.SetActive(isCalling);
        Tween.Kill(_ring);
        if (!isCalling)
            return;

        // The killed loop can leave the ring enlarged and faded, so size and opacity are restored
        // first.
        _ring.RectTransform.LocalScale = Vector3.One;
        _ring.Color = Color.White;
        Tween.Sequence()
            .Append(_ring.RectTransform.TweenScale(1.45f, SecondsToGrow).Ease(Ease.OutQuad))
            .Join(_ring.TweenFade(0, SecondsToGrow))
            .Loops(-1)
            .For(_ring);
    }
}
