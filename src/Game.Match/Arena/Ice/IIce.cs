namespace Game.Match.Arena;

/// <summary>Component that is notified when its animal enters or leaves ice, and whether it slides.</summary>
public interface IIce
{
    void OnEnterIce();

    void OnExitIce();

    void OnStartSliding();

    void OnStopSliding();
}
