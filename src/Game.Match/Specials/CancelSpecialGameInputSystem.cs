using Game.Match.Input;

namespace Game.Match.Specials;

/// <summary>Ends a special of its player before its time, if there is anything to end.</summary>
/// <remarks>How it ends for others, the special itself shows.</remarks>
public abstract class CancelSpecialGameInputSystem : GameInputSystem<CancelSkillGameInput>
{
    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return PlayerObject.Exists() && CanCancel();
    }

    protected abstract bool CanCancel();
}
