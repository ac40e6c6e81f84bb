/*
 * Scrolls the tree for its controller, plays the effects of a purchase and shifts two background
 * layers along with the scrolling. The list does the jumps, and the controller ignores taps on
 * levels while IsJumping is true. LateUpdate works out both layers anew from the scroll position,
 * so the view keeps no position of its own.
 */
using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Characters;

namespace Game.Screens.Upgrades;

/// <summary>The tree before a jungle with parallax scrolling.</summary>
public sealed partial class UpgradeTreeView : CharacterPageView
{
    private const float Overshoot = 117;

    [Part] private List _tree = null!;
    [Part] private RectTransform _hills = null!;
    [Part] private RectTransform _leaves = null!;
    [Part] private SceneObject _shine = null!;
    [Part] private GenericCelebrationView _celebration = null!;

    public bool IsJumping => _tree.Scroller.IsJumping;

    public void JumpTo(TreePart part) => _tree.JumpTo(part);

    public void Center(UpgradeTreeLevelCellViewModel level)
    {
        // Only cells now among the children are searched; without a match the tree stays where it
        // is.
        if (Array.Find(GetComponentsInChildren<MiniLevelView>(), view => view.Level == level) is var view && view.Exists())
            _tree.JumpToAPosition(view.Transform.Position);
    }

    /// <summary>Plays the light effect over the tree.</summary>
    public void Shine()
    {
        // Switching off first makes the effect start anew if it is still on from the last
        // purchase.
        _shine.SetActive(false);
        _shine.SetActive(true);
        SoundsManager.Play(SoundType.LevelUpgradeGain, SceneObject);
    }

    /// <returns>Completes once the player has seen the gain.</returns>
    public Task Celebrate(UpgradeGain gain, UpgradeTreeLevelCellViewModel? next) => _celebration.Play(gain, next);

    /// <summary>Closes the celebration early.</summary>
    public void EndCelebration() => _celebration.Skip();

    protected override void LateUpdate()
    {
        var place = Math.Clamp(_tree.Scroller.NormalizedScrollPosition, 0, 1);
        Move(_hills, place);
        Move(_leaves, place);
    }

    /// <summary>
    /// Wider layers travel further: at place 1, a layer of 2117 in a view of 1000 stands at 117 -
    /// 1117 = -1000, at place 0 always at 0.
    /// </summary>
    private void Move(RectTransform layer, float place) =>
        layer.AnchoredPosition = layer.AnchoredPosition with { X = place * (Overshoot - (layer.SizeDelta.X - RectTransform.Size.X)) };
}
