using System.Numerics;

namespace Engine.Rendering;

/// <summary>Drawing commands that are recorded once and executed by cameras in every frame.</summary>
public sealed class CommandList
{
    /// <summary>Draws with every pass of a material, one after the other.</summary>
    public const int AllPasses = -1;

    private readonly List<Command> _commands = [];

    public IReadOnlyList<Command> Commands => _commands;

    /// <summary>Whether a command reads the picture that the camera has drawn so far.</summary>
    internal bool ReadsPicture => _commands.Exists(static command => command is BlitCommand blit && !blit.Source.Exists());

    /// <summary>Makes the following commands draw into a texture; null for the camera's own target.</summary>
    public void SetTarget(RenderTexture? target) => _commands.Add(new SetTargetCommand(target));

    public void Clear(Color color, bool depth = true) => _commands.Add(new ClearCommand(color, depth));

    public void SetGlobalTexture(string name, Texture texture) =>
        _commands.Add(new SetGlobalTextureCommand(ShaderProperty.ToId(name), texture));

    public void SetGlobalVector(string name, Vector4 value) =>
        _commands.Add(new SetGlobalVectorCommand(ShaderProperty.ToId(name), value));

    /// <summary>Copies a texture into another one, or into the camera's target, through a material that reads it as "_MainTex".</summary>
    /// <remarks>A source of null stands for the picture that the camera has drawn so far.</remarks>
    public void Blit(Texture? source, RenderTexture? target, Material material, int pass = AllPasses) =>
        _commands.Add(new BlitCommand(source, target, material, pass));

    public void Reset() => _commands.Clear();

    public abstract record Command;
    public sealed record SetTargetCommand(RenderTexture? Target) : Command;
    public sealed record ClearCommand(Color Color, bool Depth) : Command;
    public sealed record SetGlobalTextureCommand(int Id, Texture Texture) : Command;
    public sealed record SetGlobalVectorCommand(int Id, Vector4 Value) : Command;
    public sealed record BlitCommand(Texture? Source, RenderTexture? Target, Material Material, int Pass) : Command;
}
