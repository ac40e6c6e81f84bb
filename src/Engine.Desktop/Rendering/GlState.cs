/*
 * Remembers the culling, depth and blending settings last sent to the device and sends only those
 * that differ for the next pass. Apply compares each setting with its field, and a changed one
 * updates field and device together. Changes made elsewhere go unnoticed, such as the depth mask
 * that GlShadowMap sets directly, so Forget has to clear the fields afterwards. Forget must also
 * run before the first Apply, because it switches the depth test on and chooses the front faces.
 */
using Engine.Rendering;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>Sets the device state that a pass needs, and skips everything that has not changed.</summary>
internal sealed class GlState(GL gl)
{
    /// <summary>
    /// Null means unknown. It differs from every setting of a pass, so the next Apply sends all
    /// four.
    /// </summary>
    private PassCulling? _culling;
    private PassDepthTest? _depthTest;
    private bool? _writesDepth;
    private (BlendFactor Source, BlendFactor Destination)? _blending;

    /// <summary>Must be called after other code has changed the device state.</summary>
    public void Forget()
    {
        (_culling, _depthTest, _writesDepth, _blending) = (null, null, null, null);
        // The depth test stays enabled even for passes that always draw, because OpenGL writes no
        // depth while the test is disabled.
        gl.Enable(EnableCap.DepthTest);
        gl.FrontFace(FrontFaceDirection.CW);
    }

    public void Apply(ShaderPass pass, Material material)
    {
        if (_culling != pass.Culling)
            SetCulling(pass.Culling);

        if (_depthTest != pass.DepthTest)
        {
            _depthTest = pass.DepthTest;
            gl.DepthFunc(pass.DepthTest switch
            {
                PassDepthTest.Greater => DepthFunction.Greater,
                PassDepthTest.Always => DepthFunction.Always,
                _ => DepthFunction.Lequal,
            });
        }

        if (_writesDepth != pass.WritesDepth)
        {
            _writesDepth = pass.WritesDepth;
            gl.DepthMask(pass.WritesDepth);
        }

        // Blending can come from the material, so the same pass may need different factors from
        // one call to the next.
        var blending = BlendingOf(pass, material);
        if (_blending != blending)
            SetBlending(blending);
    }

    private void SetCulling(PassCulling culling)
    {
        _culling = culling;
        if (culling == PassCulling.None)
        {
            gl.Disable(EnableCap.CullFace);
            return;
        }

        gl.Enable(EnableCap.CullFace);
        gl.CullFace(culling == PassCulling.Back ? TriangleFace.Back : TriangleFace.Front);
    }

    private void SetBlending((BlendFactor Source, BlendFactor Destination) blending)
    {
        _blending = blending;
        // One and Zero replace the old colour by the new one, which is the same as no blending.
        if (blending == (BlendFactor.One, BlendFactor.Zero))
        {
            gl.Disable(EnableCap.Blend);
            return;
        }

        gl.Enable(EnableCap.Blend);
        // Alpha has its own factors so that it adds up as coverage whatever the colours do: 0.5
        // drawn over 0.5 gives 0.5 + 0.5 * (1 - 0.5) = 0.75.
        gl.BlendFuncSeparate(Translate(blending.Source), Translate(blending.Destination), BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }

    /// <summary>
    /// For PassBlending.Material the two integers of the material are cast without a check; a
    /// number that Translate does not list ends up as One.
    /// </summary>
    private static (BlendFactor, BlendFactor) BlendingOf(ShaderPass pass, Material material) => pass.Blending switch
    {
        PassBlending.Alpha => (BlendFactor.SourceAlpha, BlendFactor.OneMinusSourceAlpha),
        PassBlending.Premultiplied => (BlendFactor.One, BlendFactor.OneMinusSourceAlpha),
        PassBlending.Additive => (BlendFactor.SourceAlpha, BlendFactor.One),
        PassBlending.Multiply => (BlendFactor.DestinationColor, BlendFactor.Zero),
        PassBlending.Material => ((BlendFactor)material.GetInt(ShaderProperty.SourceBlend), (BlendFactor)material.GetInt(ShaderProperty.DestinationBlend)),
        _ => (BlendFactor.One, BlendFactor.Zero),
    };

    /// <summary>
    /// BlendFactor.One has no line of its own and is covered by the default.
    /// </summary>
    private static BlendingFactor Translate(BlendFactor factor) => factor switch
    {
        BlendFactor.Zero => BlendingFactor.Zero,
        BlendFactor.DestinationColor => BlendingFactor.DstColor,
        BlendFactor.SourceColor => BlendingFactor.SrcColor,
        BlendFactor.OneMinusDestinationColor => BlendingFactor.OneMinusDstColor,
        BlendFactor.SourceAlpha => BlendingFactor.SrcAlpha,
        BlendFactor.OneMinusSourceColor => BlendingFactor.OneMinusSrcColor,
        BlendFactor.DestinationAlpha => BlendingFactor.DstAlpha,
        BlendFactor.OneMinusDestinationAlpha => BlendingFactor.OneMinusDstAlpha,
        BlendFactor.SourceAlphaSaturate => BlendingFactor.SrcAlphaSaturate,
        BlendFactor.OneMinusSourceAlpha => BlendingFactor.OneMinusSrcAlpha,
        _ => BlendingFactor.One,
    };
}
