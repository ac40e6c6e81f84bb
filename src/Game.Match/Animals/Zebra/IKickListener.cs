namespace Game.Match.Animals;

/// <summary>Hears, on the server, whom its zebra has kicked.</summary>
public interface IKickListener
{
    void OnKick(SceneObject target);
}
