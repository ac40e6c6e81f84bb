namespace Game.Match.Arena;

/// <summary>Hears that its character enters or leaves ice, and whether it slides.</summary>
public interface IIce
{
    void OnEnterIce();

    void OnExitIce();

    void OnStartSliding();

    void OnStopSliding();
}
