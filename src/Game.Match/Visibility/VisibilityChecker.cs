/*
 * Lets a component overrule the normal sight rules: a controller asks its own checkers IsSeenBy
 * and the observer's checkers CanSee, where null leaves the decision to the next one.
 */
using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <summary>An exception to the rules by which characters see each other.</summary>
[Reusable]
public abstract partial class VisibilityChecker : GameBehaviour, IVisibilityChecker
{
    protected VisibilityController _visibilityController = null!;

    public abstract VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special);

    public abstract VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special);

    protected override void AwakeCallback()
    {
        _visibilityController = GetComponent<VisibilityController>()!;
        // Makes the controller search again, so that it also lists this checker.
        _visibilityController.RefreshVisibilityCheckerCache();
    }
}
