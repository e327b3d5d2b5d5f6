#ifdef FRAGMENT
void main()
{
#ifdef PLAIN
    result = texture(_MainTex, uv);
#else
    result = picture(uv);
#endif
}
#endif
