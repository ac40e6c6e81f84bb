namespace Game.Match.Cameras;

/// <summary>Widens its player's field of view.</summary>
public interface IFovAmplifier
{
    float AdditionalFovPercentage { get; }
}
