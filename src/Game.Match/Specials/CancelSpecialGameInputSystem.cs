using Game.Match.Input;

namespace Game.Match.Specials;

/// <summary>Ends a special of its player early, if one is active.</summary>
/// <remarks>The special itself shows its end to other clients.</remarks>
public abstract class CancelSpecialGameInputSystem : GameInputSystem<CancelSkillGameInput>
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return PlayerObject.Exists() && CanCancel();
    }

    protected abstract bool CanCancel();
}
