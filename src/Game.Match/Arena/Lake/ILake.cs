namespace Game.Match.Arena;

/// <summary>Hears that its character enters or leaves water.</summary>
public interface ILake
{
    void StartSwimming();

    void StopSwimming();

    void StartUnderWater();

    void StopUnderWater(bool isGoingToGround);
}
