namespace Game.Match.Specials;

/// <summary>Hears when its player takes off and lands.</summary>
public interface IFly
{
    void OnStartFly();

    void OnEndFly();
}
