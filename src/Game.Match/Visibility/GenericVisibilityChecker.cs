namespace Game.Match.Visibility;

/// <summary>Lets a special decide which characters see its own, and which it sees, while the special is active.</summary>
public sealed class GenericVisibilityChecker : VisibilityChecker
{
    private GenericVisibilityCheckerFunc? _isSeenBy;
    private GenericVisibilityCheckerFunc? _canSee;

    public delegate VisibilityStatus? GenericVisibilityCheckerFunc(VisibilityController other, out VisibilitySpecial special);

    /// <summary>Sets the functions that decide; each may be null.</summary>
    public void Setup(GenericVisibilityCheckerFunc? isSeenBy, GenericVisibilityCheckerFunc? canSee) => (_isSeenBy, _canSee) = (isSeenBy, canSee);

    public override VisibilityStatus? IsSeenBy(VisibilityController other, out VisibilitySpecial special) => Ask(_isSeenBy, other, out special);

    public override VisibilityStatus? CanSee(VisibilityController other, out VisibilitySpecial special) => Ask(_canSee, other, out special);

    private static VisibilityStatus? Ask(GenericVisibilityCheckerFunc? function, VisibilityController other, out VisibilitySpecial special)
    {
        special = VisibilitySpecial.None;
        return function?.Invoke(other, out special);
    }
}
