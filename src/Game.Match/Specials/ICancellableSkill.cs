namespace Game.Match.Specials;

/// <summary>A special that its player can end before its time.</summary>
public interface ICancellableSkill
{
    void Cancel();

    bool CanCancel();
}
