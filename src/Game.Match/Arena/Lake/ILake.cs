namespace Game.Match.Arena;

/// <summary>Component that is notified when its animal enters or leaves water.</summary>
public interface ILake
{
    void StartSwimming();

    void StopSwimming();

    void StartUnderWater();

    void StopUnderWater(bool isGoingToGround);
}
