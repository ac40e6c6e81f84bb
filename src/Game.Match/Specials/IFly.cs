namespace Game.Match.Specials;

/// <summary>Called when its player takes off or lands.</summary>
public interface IFly
{
    void OnStartFly();

    void OnEndFly();
}
