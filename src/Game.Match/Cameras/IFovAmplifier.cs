namespace Game.Match.Cameras;

/// <summary>Lets its player see farther.</summary>
public interface IFovAmplifier
{
    float AdditionalFovPercentage { get; }
}
