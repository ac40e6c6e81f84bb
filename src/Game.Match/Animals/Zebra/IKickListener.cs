namespace Game.Match.Animals;

/// <summary>Component that is notified on the server when its zebra has kicked a target.</summary>
public interface IKickListener
{
    void OnKick(SceneObject target);
}
