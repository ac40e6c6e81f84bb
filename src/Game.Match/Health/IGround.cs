namespace Game.Match.Health;

/// <summary>Hears when its object knocks someone down or, where nobody is knocked down, kills him.</summary>
public interface IGround
{
    void GroundPlayer(SceneObject player);
}
