/*
 * Turns the passes of a draw list into OpenGL calls, and then runs the image effects of each
 * pass's camera. For each pass, Draw uploads the list, sets the part to clip to, draws the
 * commands into the target and starts the effects or puts them off in a waiting list. Waiting
 * effects run before the next pass to the screen, or at the end of the list. The current program
 * and blending are remembered in static fields to save calls, so code that changes either in
 * OpenGL must keep these fields true.
 */
using Silk.NET.OpenGL;

namespace Zomvara.Engine;

// Sends a finished draw list to the graphics card: one upload, then a draw call for each command
public static unsafe partial class GraphicsDevice
{
    /// <summary>
    /// Equal to 256 quads. Above this, CommonTint gives up and returns 0.
    /// </summary>
    private const int MostCornersSearched = 1024;

    private static readonly Action<int, Texture?> bind = Bind;

    private static DrawListBuffers buffers = null!;
    /// <summary>
    /// Cameras whose targets are drawn but whose effects haven't run yet.
    /// </summary>
    private static readonly List<(Camera camera, RenderTexture target)> waiting = [];
    /// <summary>
    /// What SetBlend last told OpenGL. The factors stay remembered while blending is off.
    /// </summary>
    private static (Blend blend, bool on) blending;
    /// <summary>
    /// The program whose values for the current pass are set. Null makes UseProgram set them again.
    /// </summary>
    private static ShaderProgram? program;

    /// <summary>
    /// Resets the remembered state together with the device's, because a new context knows nothing
    /// of the old programs and factors.
    /// </summary>
    private static void StartLists()
    {
        buffers = new DrawListBuffers(gl);
        gl.Disable(EnableCap.Dither);
        gl.Disable(EnableCap.CullFace);
        // Front faces run clockwise, which matters only while Draw turns culling on for solid
        // meshes.
        gl.FrontFace(FrontFaceDirection.CW);
        blending = default;
        program = null;
    }

    private static void Draw(DrawList list)
    {
        buffers.Forget();
        if (Borders.hasNew)
            DrawNewBorders();
        for (var i = 0; i < list.passCount; i++)
        {
            ref var pass = ref list.passes[i];
            // A camera without commands still goes on, since its target may need clearing and its
            // effects may draw.
            if (pass.camera is null && pass.commandCount == 0)
                continue;
            var target = pass.camera?.target ?? ScreenOf(pass.camera);
            if (target.isReleased)
                continue;
            var isScreen = target == Screen || target == enlarged;
            // The screen may show the targets of earlier cameras, so their effects must be
            // finished first.
            if (isScreen)
                RunWaitingEffects();
            if (target == enlarged && !isEnlarged)
                Enlarge(target);
            // An effect may have rendered another camera meanwhile, with a list of its own.
            buffers.Upload(list);
            // Limits drawing to what the camera's first running effect reads, or to what is seen.
            // Passes without a camera draw everything.
            SetClip(pass.camera is { } draws ? ReadOf(draws, target) : whole);
            Draw(list, pass, target);
            if (pass.camera is { } camera)
            {
                if (!isScreen && EffectsCanWait(camera))
                    waiting.Add((camera, target));
                else
                    RunEffects(camera, target);
            }
            // The clip is shared, so it must not leak into the next pass or into copies made by
            // listeners.
            SetClip(whole);
            if (pass.camera is { HasListeners: true } finished)
                finished.Guard(static c => ((Camera)c).TellFinished());
        }
        // Catches cameras that no screen pass followed.
        RunWaitingEffects();
        gl.Disable(EnableCap.DepthTest);
        gl.Disable(EnableCap.StencilTest);
    }

    /// <summary>
    /// Draws the collected borders into their sheet. This replaces the uploaded list, so the caller
    /// has to upload its own afterwards.
    /// </summary>
    private static void DrawNewBorders()
    {
        var list = Borders.Take();
        buffers.Upload(list);
        SetClip(whole);
        Draw(list, list.passes[0], Borders.texture);
        Borders.Begin();
    }

    /// <summary>
    /// Draws the commands of one pass in their order. Clearing comes first, then each command
    /// chooses a shader variant, sets its states and draws.
    /// </summary>
    private static void Draw(DrawList list, in DrawList.Pass pass, RenderTexture target)
    {
        DrawInto(target, withDepth: pass.usesDepth || pass.usesStencil);
        var clear = pass.camera?.clear ?? CameraClear.Nothing;
        if (clear == CameraClear.Color)
            ClearWhole(pass.camera!.backgroundColor);
        if (target.Gpu!.Depth is { } depth)
        {
            // A clearing camera only marks the depths as old. They are cleared when a pass really
            // tests depth, and otherwise stay marked for a later pass on the same target.
            depth.IsOld |= clear != CameraClear.Nothing;
            if (depth.IsOld && pass.usesDepth)
                ClearDepth(depth);
        }
        SetDepth(test: false, write: false);
        gl.Disable(EnableCap.StencilTest);
        // UseProgram compares only programs, so without this a program kept from the last pass
        // would draw with that pass's camera matrix.
        program = null;
        RenderTexture? backdrop = null;
        for (var i = pass.firstCommand; i < pass.firstCommand + pass.commandCount; i++)
        {
            ref var c = ref list.commands[i];
            var began = StepCosts.now;
            if (c.kind == DrawList.CommandKind.Masks)
            {
                DrawMasks(c, pass);
                continue;
            }
            var material = c.state.material;
            var shader = material?.shader ?? "Sprite";
            var kind = KindOf(c.use) | (c.kind == DrawList.CommandKind.Mesh ? ShaderKind.Mesh : 0);
            // Every corner's colour: white stays white, and a solid one keeps its alpha.
            var tint = 0u;
            if (
                kind is ShaderKind.Quads or ShaderKind.Mesh
                && shader == "Sprite"
                && c.state.blend is { first: BlendFactor.One, second: not (BlendFactor.SrcColor or BlendFactor.OneMinusSrcColor) }
            )
            {
                // The plain variant leaves the multiplication by alpha to blending. That works
                // only if the first factor is One and the second doesn't read the source's colour,
                // hence the condition above. A tint of 0 means unknown or mixed colours, and rules
                // out the white variant.
                tint = CommonTint(list, c);
                kind |= ShaderKind.Plain | (tint == uint.MaxValue ? ShaderKind.White : 0);
            }
            var next = ShaderProgram.Get(gl, shader, kind, material);
            UseProgram(next, pass, target);
            // Copied before the first command that reads it is drawn. Later readers in the pass
            // share the copy, so they don't see what was drawn in between.
            if (next.ReadsBackdrop)
                backdrop ??= CopyBackdrop(target);
            if (material is not null || next.HasValues)
                next.Apply(material, bind);
            SetStates(c, next, tint);
            if (backdrop is not null && next.ReadsBackdrop)
                Bind(ShaderProgram.GrabUnit, backdrop);
            if (c.kind == DrawList.CommandKind.Mesh)
            {
                // Back faces are left out only for this mesh. Culling goes off right after it,
                // because flipped sprites would vanish.
                if (material is { isSolid: true })
                    gl.Enable(EnableCap.CullFace);
                DrawMesh(c, next);
                gl.Disable(EnableCap.CullFace);
            }
            else if (c.kind == DrawList.CommandKind.Triangles)
                DrawTriangles(c);
            else
                DrawQuads(c);
            CountCost(began, pass.camera, shader, c.state.texture);
        }
        if (backdrop is not null)
            ReleaseTemporary(backdrop);
    }

    /// <summary>
    /// Each step of use adds a feature to those of the step before.
    /// </summary>
    private static ShaderKind KindOf(LookUse use) =>
        use switch
        {
            LookUse.None => ShaderKind.Quads,
            LookUse.Colours => ShaderKind.Looked,
            LookUse.Frame => ShaderKind.Looked | ShaderKind.Framed,
            _ => ShaderKind.Looked | ShaderKind.Framed | ShaderKind.Border,
        };

    /// <summary>
    /// Makes a program current and gives it the values that stay the same for the whole pass.
    /// Nothing happens if it is current already.
    /// </summary>
    private static void UseProgram(ShaderProgram next, in DrawList.Pass pass, RenderTexture target)
    {
        if (program == next)
            return;
        program = next;
        next.Use();
        var m = pass.viewProjection;
        gl.UniformMatrix4(next.ViewProjection, 1, transpose: false, (float*)&m);
        // Starting again each hour keeps the number small, so that a float still resolves single
        // frames.
        if (next.Time >= 0)
            gl.Uniform1(next.Time, (float)(Time.time % 3600));
        // Pixels per unit: a target 396 pixels high with an orthographic size of 99 gives 396 /
        // 198 = 2. Without a camera, 99 is assumed, half of UnitsHigh.
        if (next.PixelScale >= 0)
            gl.Uniform1(next.PixelScale, target.height / ((pass.camera?.orthographicSize ?? 99) * 2));
        if (next.DarkTones >= 0)
            fixed (Color* tones = SpriteLook.darkTones)
                gl.Uniform4(next.DarkTones, (uint)SpriteLook.darkTones.Length, (float*)tones);
    }

    /// <summary>
    /// Sets textures, blending, depth and stencil for one command. Each is set anew, so that
    /// nothing remains from the command before.
    /// </summary>
    private static void SetStates(in DrawList.Command c, ShaderProgram p, uint tint)
    {
        var main = c.state.texture ?? c.state.material?.GetTexture("_MainTex");
        Bind(ShaderProgram.MainUnit, main);
        if (p.Premultiplied >= 0)
            gl.Uniform1(p.Premultiplied, main is { isPremultiplied: true } ? 1f : 0f);
        // Relies on the order of LookUse: Frame and what follows it read these textures.
        if (c.use >= LookUse.Frame)
        {
            Bind(ShaderProgram.OverlayUnit, c.state.overlay);
            Bind(ShaderProgram.NoiseUnit, c.state.noise);
            Bind(ShaderProgram.BorderUnit, c.state.border);
        }
        // Such a shader has already mixed the backdrop into its result.
        SetBlend(
            p.ReadsBackdrop ? null
            : p.IsPlain ? PlainBlend(c.state.blend, main, tint)
            : c.state.blend
        );
        SetDepth(c.state.material?.depthTest ?? false, c.state.material?.depthWrite ?? false);
        if (c.state.mask == MaskInteraction.None)
        {
            gl.Disable(EnableCap.StencilTest);
            return;
        }
        // DrawMasks writes 1 where a mask is, so Equal keeps the inside and Notequal the outside.
        // Keep leaves the masks intact for further sprites.
        SetStencil(c.state.mask == MaskInteraction.VisibleInside ? StencilFunction.Equal : StencilFunction.Notequal, 1, StencilOp.Keep);
    }

    /// <summary>The bits that the colours of all corners share, so that it is white only if all are. Long lists aren't searched.</summary>
    private static uint CommonTint(DrawList list, in DrawList.Command c)
    {
        var corners = c.kind == DrawList.CommandKind.Triangles ? c.corners : c.quadCount * 4;
        if (c.kind == DrawList.CommandKind.Mesh || corners > MostCornersSearched)
            return 0;
        // Starts with all bits set, and each corner can only remove some. 0xFFFFFFFF and
        // 0x80FFFFFF give 0x80FFFFFF, neither white nor solid. The top byte is alpha, and it stays
        // 255 only if each corner has 255.
        var common = uint.MaxValue;
        foreach (ref readonly var corner in new ReadOnlySpan<Vertex>(list.vertices + c.firstQuad * 4, corners))
            common &= corner.color;
        return common;
    }

    /// <summary>A picture without a transparent pixel isn't blended, which leaves out all that it covers.</summary>
    private static Blend PlainBlend(Blend blend, Texture? texture, uint tint)
    {
        // Such colours contain their alpha already, and multiplying again would darken soft edges.
        if (texture is { isPremultiplied: true })
            return blend;
        // Needs the texture's Gpu, so SetStates binds the texture first.
        var isSolid = tint >> 24 == byte.MaxValue && (texture ?? white).Gpu!.IsSolid && blend == Blend.Normal;
        // SrcAlpha does the multiplication that the plain shader left out: a red of 1 with alpha
        // .5 adds .5.
        return isSolid ? Blend.Replace : blend with { first = BlendFactor.SrcAlpha };
    }

    /// <summary>
    /// Passes only pixels where the stored value compares as wanted, and applies the given
    /// operation to those. Pixels that fail the stencil or depth test keep their value.
    /// </summary>
    private static void SetStencil(StencilFunction test, int value, StencilOp then)
    {
        gl.Enable(EnableCap.StencilTest);
        gl.StencilFunc(test, value, 0xff);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, then);
    }

    /// <summary>
    /// Clearing obeys the depth mask, so writing must be on. It stays on until the next SetDepth.
    /// </summary>
    private static void ClearDepth(GpuDepth depth)
    {
        gl.DepthMask(true);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        depth.IsOld = false;
    }

    /// <summary>
    /// Clearing obeys the stencil mask too, so all eight bits are opened first.
    /// </summary>
    private static void ClearStencil()
    {
        gl.StencilMask(0xff);
        gl.Clear(ClearBufferMask.StencilBufferBit);
    }

    /// <summary>
    /// Writes 1 into the stencil where the masks are drawn, and no colour.
    /// </summary>
    private static void DrawMasks(in DrawList.Command c, in DrawList.Pass pass)
    {
        if (c.clearsMasks)
            ClearStencil();
        // A command may exist only to clear the masks.
        if (c.quadCount == 0)
            return;
        var p = ShaderProgram.Get(gl, "Mask", ShaderKind.Quads);
        // Recorded so that the next command switches away from the mask program instead of taking
        // its own for current.
        program = p;
        p.Use();
        var m = pass.viewProjection;
        gl.UniformMatrix4(p.ViewProjection, 1, transpose: false, (float*)&m);
        Bind(ShaderProgram.MainUnit, c.state.texture);
        SetDepth(test: false, write: false);
        gl.ColorMask(red: false, green: false, blue: false, alpha: false);
        SetStencil(StencilFunction.Always, 1, StencilOp.Replace);
        DrawQuads(c);
        gl.ColorMask(red: true, green: true, blue: true, alpha: true);
    }

    private static void DrawQuads(in DrawList.Command c) => drawCalls += buffers.Draw(c.firstQuad, c.quadCount);

    /// <summary>
    /// Draws free triangles. A clipping shape adds 1 to the stencil where all outer shapes are, and subtracts it at its end.
    /// </summary>
    private static void DrawTriangles(in DrawList.Command c)
    {
        if (c.clearsMasks)
            ClearStencil();
        var isShape = c.shape is ShapeUse.Shape or ShapeUse.EndShape;
        // A shape of depth 0 turns 0 into 1, contents of depth 1 then pass only there, and an
        // ending shape of depth 1 turns it back into 0. Without any shape, the mask test from
        // SetStates stays in force.
        if (c.shape != ShapeUse.None)
            SetStencil(
                StencilFunction.Equal,
                c.shapeDepth,
                c.shape switch
                {
                    ShapeUse.Shape => StencilOp.Incr,
                    ShapeUse.EndShape => StencilOp.Decr,
                    _ => StencilOp.Keep,
                }
            );
        // Shapes change only the stencil, so colours are closed while they are drawn and opened
        // again below.
        if (isShape)
            gl.ColorMask(red: false, green: false, blue: false, alpha: false);
        buffers.Bind();
        // The first corner is counted in quads of four, although the number of corners is free.
        gl.DrawArrays(PrimitiveType.Triangles, c.firstQuad * 4, (uint)c.corners);
        drawCalls++;
        if (isShape)
            gl.ColorMask(red: true, green: true, blue: true, alpha: true);
    }

    /// <summary>
    /// Expects that the program is in use and its camera matrix set.
    /// </summary>
    private static void DrawMesh(in DrawList.Command c, ShaderProgram p)
    {
        var m = c.place;
        gl.UniformMatrix4(p.Model, 1, transpose: false, (float*)&m);
        gl.Uniform4(p.Color, c.color.r, c.color.g, c.color.b, c.color.a);
        if (p.Look >= 0)
            gl.Uniform1(p.Look, c.look);
        // Buffers from an earlier run of the device are useless in this one, so the mesh gets new
        // ones. The old object is left to its finalizer.
        var gpu = c.mesh!.Gpu is { } g && g.Run == run ? g : c.mesh.Gpu = new GpuMesh(gl, run);
        gpu.Draw(gl, c.mesh);
        drawCalls++;
    }

    /// <summary>Copies what this camera has drawn so far, for shaders that read it. It is done once for each camera and frame.</summary>
    private static RenderTexture CopyBackdrop(RenderTexture target)
    {
        var copy = GetTemporary(target.width, target.height, target.halfFloat);
        // Only the texture to fill is bound here. The copy reads from the current framebuffer,
        // which must still be the target's.
        BindForChange(Target(copy));
        var (x, y, width, height) = PixelsOf(clip, target);
        SoftwareDrawing.KeepFence(gl);
        // Source and destination have the same corner, so that a place in the copy matches the
        // same place in the target. Only the clipped part is filled.
        gl.CopyTexSubImage2D(TextureTarget.Texture2D, 0, x, y, x, y, (uint)width, (uint)height);
        return copy;
    }

    /// <summary>
    /// True if no running effect objects, and also if none is running.
    /// </summary>
    private static bool EffectsCanWait(Camera camera)
    {
        for (var i = 0; i < camera.Effects.Count; i++)
            if (camera.Effects[i] is { enabled: true, changesNothing: false, canWait: false })
                return false;
        return true;
    }

    /// <summary>
    /// Runs the postponed effects in the order of their cameras, and skips targets released
    /// meanwhile.
    /// </summary>
    private static void RunWaitingEffects()
    {
        for (var i = 0; i < waiting.Count; i++)
            if (!waiting[i].target.isReleased)
                RunEffects(waiting[i].camera, waiting[i].target);
        waiting.Clear();
        SetClip(whole);
    }

    /// <summary>
    /// Runs a camera's effects in order, each reading what the one before left in the target.
    /// </summary>
    private static void RunEffects(Camera camera, RenderTexture target)
    {
        for (var i = 0; i < camera.Effects.Count; i++)
        {
            var effect = camera.Effects[i];
            if (!effect.enabled || effect.changesNothing)
                continue;
            var began = StepCosts.now;
            // An effect that keeps the image draws straight into the target. Others can't read and
            // write the same texture, so they get a second one.
            var result = effect.keepsImage ? null : GetTemporary(target.width, target.height, target.halfFloat);
            // The result needs only what later effects read, which is less than what this one
            // reads by its own reach.
            SetClip(NeededBefore(camera, i, target), result, NeededBefore(camera, i + 1, target));
            try
            {
                effect.Draw(target, result ?? target);
                if (result is null)
                    continue;
                // The target takes over the texture with the result, so that nothing is copied back. The depth buffers stay where they
                // were.
                var (before, after) = (Target(target), Target(result));
                target.Gpu = after;
                result.Gpu = before;
                (after.Depth, before.Depth) = (before.Depth, after.Depth);
            }
            catch (Exception e)
            {
                // A failed effect is left out: no swap has happened, so the target keeps its
                // texture and the next effect goes on.
                Log.Exception(e, effect);
            }
            // After the swap this holds the image from before the effect. After a failure it holds
            // the unfinished result.
            if (result is not null)
                ReleaseTemporary(result);
            CountCost(began, camera, (effect as Filter)?.name ?? effect.GetType().Name);
        }
    }

    /// <summary>While somebody measures, each draw call is waited for, so that it is known what it costs.</summary>
    private static void CountCost(long began, Camera? camera, string shader, Texture? texture = null)
    {
        if (!StepCosts.areCounted)
            return;
        gl.Finish();
        var what = texture is null ? shader : $"{texture.name} with {shader}";
        StepCosts.Add($"to draw {what} in {camera?.gameObject.name ?? "the interface"}", began);
    }

    private static void SetBlend(Blend? wanted)
    {
        // Replacing is the same as not blending, so both count as off.
        if (wanted == Blend.Replace)
            wanted = null;
        if (blending.on != wanted.HasValue)
        {
            if (wanted.HasValue)
                gl.Enable(EnableCap.Blend);
            else
                gl.Disable(EnableCap.Blend);
            blending.on = wanted.HasValue;
        }
        // Factors survive while blending is off, so turning it on again with the same ones needs
        // no further call.
        if (wanted is not { } b || b == blending.blend)
            return;
        blending.blend = b;
        // These factors would make an opaque texture transparent, and filters can't restore the colour of transparent pixels.
        var alpha = b.first is BlendFactor.OneMinusDstColor or BlendFactor.SrcAlpha ? BlendFactor.One : b.first;
        // With SrcAlpha and OneMinusSrcAlpha, alpha .5 over an opaque pixel gives .5 + 1 * .5 = 1.
        // Using SrcAlpha for alpha as well would give .25 + .5 = .75.
        gl.BlendFuncSeparate(Factor(b.first), Factor(b.second), Factor(alpha), Factor(b.second));
    }

    /// <summary>
    /// OpenGL writes no depths while the depth test is off. Writing without testing therefore turns
    /// it on with a comparison that always passes.
    /// </summary>
    private static void SetDepth(bool test, bool write)
    {
        if (test || write)
            gl.Enable(EnableCap.DepthTest);
        else
            gl.Disable(EnableCap.DepthTest);
        gl.DepthFunc(test ? DepthFunction.Lequal : DepthFunction.Always);
        gl.DepthMask(write);
    }

    /// <summary>
    /// Values not named here become OneMinusSrcAlpha, so a new factor needs its own line.
    /// </summary>
    private static BlendingFactor Factor(BlendFactor f) =>
        f switch
        {
            BlendFactor.Zero => BlendingFactor.Zero,
            BlendFactor.One => BlendingFactor.One,
            BlendFactor.DstColor => BlendingFactor.DstColor,
            BlendFactor.SrcColor => BlendingFactor.SrcColor,
            BlendFactor.OneMinusDstColor => BlendingFactor.OneMinusDstColor,
            BlendFactor.SrcAlpha => BlendingFactor.SrcAlpha,
            BlendFactor.OneMinusSrcColor => BlendingFactor.OneMinusSrcColor,
            BlendFactor.DstAlpha => BlendingFactor.DstAlpha,
            BlendFactor.OneMinusDstAlpha => BlendingFactor.OneMinusDstAlpha,
            BlendFactor.SrcAlphaSaturate => BlendingFactor.SrcAlphaSaturate,
            _ => BlendingFactor.OneMinusSrcAlpha,
        };
}
