namespace Game.Match.Specials;

/// <summary>A special that its player can end early.</summary>
public interface ICancellableSkill
{
    void Cancel();

    bool CanCancel();
}
