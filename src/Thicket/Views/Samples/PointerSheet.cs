/*
 * Places four pointers at four targets and gives them an arrow, click or drag motion, the arrow
 * twice with different directions. PointAt creates and attaches each pointer, and Start then
 * begins its animation.
 */
using Engine.Ui;
using Game.Screens.Tutorials;

namespace Thicket.Views;

/// <summary>Shows every kind of pointer at a button.</summary>
internal sealed partial class PointerSheet : UiBehaviour
{
    [Part] private RectTransform _first = null!;
    [Part] private RectTransform _second = null!;
    [Part] private RectTransform _third = null!;
    [Part] private RectTransform _fourth = null!;

    protected override void Start()
    {
        PointAt(_first).AnimateArrowMove(new PointerMotion(90, PointerDirection.Top));
        PointAt(_second).AnimatePointerClick(1);
        PointAt(_third).AnimateDragMove(new PointerMotion(160, PointerDirection.Right));
        PointAt(_fourth).AnimateArrowMove(new PointerMotion(80, PointerDirection.Left));
    }

    /// <summary>
    /// Creates a new pointer at each call, so that the targets can be animated independently. It
    /// already follows its target when the caller starts the motion.
    /// </summary>
    private PointerView PointAt(RectTransform target)
    {
        var pointer = PointerView.Create(SceneObject);
        pointer.FollowUIPosition(target);
        return pointer;
    }
}
