/*
 * Executes the command lists that a camera carries, between its opaque and transparent objects and
 * after its picture. Commands run in order and share _target: setting a target or blitting changes
 * it, and Run puts the camera's target and viewport back at the end. A blit draws a rectangle
 * through DrawSingle, which uses the normal pass drawing with its own one-row instance buffer.
 * Global values set by commands stay set after the list ends.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Desktop;

public sealed unsafe partial class GlRenderDevice
{
    private readonly InstanceData[] _single = new InstanceData[1];
    private readonly Mesh _fullPicture = MakeFullPicture();
    private RenderTexture? _cameraCopy;

    private void Run(List<CommandList> lists, Camera camera)
    {
        foreach (var commands in lists)
            Run(commands, camera);
    }

    private void Run(CommandList commands, Camera camera)
    {
        // SetTarget overwrites _target, so the camera's own is kept for commands that name no
        // target and for restoring it afterwards.
        var cameraTarget = _target;
        foreach (var command in commands.Commands)
        {
            switch (command)
            {
                case CommandList.SetTargetCommand set:
                    Select(set.Target.Exists() ? _resources.TargetOf(set.Target) : cameraTarget);
                    break;
                case CommandList.ClearCommand clear:
                    Clear(clear.Color, color: true, clear.Depth);
                    break;
                case CommandList.SetGlobalTextureCommand set:
                    _system.Globals.SetTexture(set.Id, set.Texture);
                    break;
                case CommandList.SetGlobalVectorCommand set:
                    _system.Globals.SetVector(set.Id, set.Value);
                    break;
                case CommandList.BlitCommand blit:
                    Blit(blit, cameraTarget);
                    break;
            }
        }

        // Later draws of this view rely on the camera's target and its part of the picture,
        // whereas Select sets the viewport to a whole target.
        _target = cameraTarget;
        _target.BindForDrawing();
        SetViewport(camera);
        _state.Forget();
    }

    private void Blit(CommandList.BlitCommand blit, GlTarget cameraTarget)
    {
        var before = _target;
        // The source is settled before Select, so that the framebuffer bound last is the one to
        // draw into. The texture stays set in the material after the blit.
        blit.Material.SetTexture(ShaderProperty.MainTexture, blit.Source.Exists() ? blit.Source : CopyOf(cameraTarget));
        Select(blit.Target.Exists() ? _resources.TargetOf(blit.Target) : cameraTarget);
        DrawSingle(_fullPicture, 0, blit.Material, Matrix4x4.Identity, blit.Pass);
        Select(before);
    }

    private void Select(GlTarget target)
    {
        _target = target;
        target.BindForDrawing();
        _gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
    }

    /// <summary>A copy of the picture so far, because a texture cannot be read while it is drawn to.</summary>
    private RenderTexture CopyOf(GlTarget target)
    {
        if (!_cameraCopy.Exists())
            _cameraCopy = new RenderTexture(target.Width, target.Height, depthBits: 0) { Name = "Picture so far" };

        // One copy serves all blits and follows the size of the target, so a later blit without a
        // source overwrites its content.
        _cameraCopy.Resize(target.Width, target.Height);
        _resources.TargetOf(_cameraCopy).TakePicture(target);
        return _cameraCopy;
    }

    private void DrawSingle(Mesh mesh, int subMesh, Material material, in Matrix4x4 matrix, int onlyPass)
    {
        var (color, opacity) = material.InstanceValues;
        // The row goes into a buffer of its own, so the frame's instance rows need not be uploaded
        // again. The batch below starts at instance 0 and has a count of 1.
        _single[0] = new InstanceData(matrix, color, opacity, receivesShadows: true);
        _singleInstance.Write<InstanceData>(_single);
        _singleInstance.Bind(GlProgram.InstancesUnit);
        for (var pass = 0; pass < material.Shader.Passes.Count; pass++)
        {
            if (onlyPass is CommandList.AllPasses || onlyPass == pass)
                DrawPass(new DrawBatch(mesh, subMesh, material, null, 0, 1), pass, isShadowMap: false);
        }

        // Batches drawn after this index into the frame's rows, so the shared buffer must return
        // to the unit.
        _instances.Bind(GlProgram.InstancesUnit);
    }

    private static Mesh MakeFullPicture()
    {
        var mesh = new Mesh { Name = "Full picture" };
        // The corners span -1 to 1, the range of clip space, and each texture coordinate is
        // (position + 1) / 2. Both triangles share the diagonal from corner 0 to corner 2.
        mesh.SetPositions([new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)]);
        mesh.SetUvs([new(0, 0), new(0, 1), new(1, 1), new(1, 0)]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        return mesh;
    }
}
